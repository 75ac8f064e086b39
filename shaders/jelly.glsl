// Living water: clear in the middle, where what it swallowed shows, deep along its edges; the light gathers at its foot.
look  blended deep
value vec4 tint = 1 1 1 0.72
void surface(inout Surface s) {
    float foot = band(0.15, -0.30, rest.y), swirl = texture(noise, rest.xy * 0.55 + rest.z * 0.3 + vec2(0.0, seconds * 0.05)).r - 0.5;
    s.colour *= tint.rgb * (0.42 + 0.35 * swirl);
    s.rough = 0.06;
    s.leaf = 0.5;
    s.glow = s.colour * (0.10 + 1.1 * foot + 0.5 * edge * edge) * steady + sky(reflect(sight, s.normal)) * (0.03 + 0.35 * edge * edge * edge);
    s.alpha = clamp(tint.a * (0.62 + 0.85 * edge + 0.2 * foot), 0.0, 0.97);
}
