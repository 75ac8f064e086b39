// Lanterns, lit windows and whatever else shines by night; they follow the hour, all at once.
value   vec4 tint = 1 1 1 1
value   vec4 matter = 0.6 0 0.5 0
value   vec3 glow = 1 0.6 0.25
shared  vec4 hour                          // x: how brightly lamps burn
picture color
picture light
void surface(inout Surface s) {
    s.colour *= tint.rgb;
    s.rough = matter.x, s.metal = matter.y;
    s.glow = glow * hour.x * (0.95 + 0.05 * sin(seconds * 9.0 + place.x * 3.0 + place.z));
#if HAS_color
    s.colour *= texture(color, uv).rgb;
#endif
#if HAS_light
    s.glow *= texture(light, uv).rgb;
#endif
}
