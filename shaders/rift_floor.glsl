// The glow of a rift on the ground under it: a ring that breathes between two colours.
look    added unlit shadowless
value   vec4 one = 0.70 0.05 1.0 1.3
value   vec4 two = 0.04 0.90 1.0 1.3
void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float r = length(p), ring = 0.55 * (1.0 + 0.04 * sin(2.0 * seconds)), off = abs(r - ring);
    vec3 hue = mix(one.rgb * one.a, two.rgb * two.a, 0.5 + 0.5 * sin(1.3 * seconds + 2.0 * atan(p.y, p.x)));
    s.colour = hue * (0.7 * band(0.03, 0.0, off) + 0.25 * band(0.16, 0.0, off) + 0.07 * band(0.95, 0.1, r)) * (0.8 + 0.4 * texture(noise, uv * 1.5 + 0.02 * seconds).r);
}
