// A sheen that climbs over whatever is worn below it, brightest along the edges.
look  added unlit shadowless
value vec4 tint = 0.25 0.75 1.0 1.6
void surface(inout Surface s) {
    float wave = fract(rest.y * 0.9 - seconds * 0.45 + texture(noise, rest.xy * 0.7).r * 0.35);
    s.colour = tint.rgb * tint.a * (edge * edge * 1.2 + band(0.75, 1.0, wave) * band(0.0, 0.05, 1.0 - wave) * 0.8);
}
