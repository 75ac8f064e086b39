// Light of the city's own: tubes, signs, lamps' glass. It goes down with its power.
look    shadowless
value   vec4 tint = 1 1 1 1
value   vec4 matter = 0.5 0 0.5 0
value   vec3 glow = 1 1 1
shared  vec4 city                          // what a blackout leaves of its light, less 1
picture light
void surface(inout Surface s) {
    go_with_house();
#ifndef DEPTH
    vec3 shines = glow * (1.0 + city.x);
#if HAS_light
    shines *= texture(light, uv).rgb;
#else
    shines *= s.colour;
#endif
    s.colour *= tint.rgb * 0.06;
    s.rough = matter.x;
    s.glow = shines;
#endif
}
