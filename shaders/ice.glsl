// Clear ice: pale within, bright along its edges and cracks.
look  blended deep
value vec4 tint = 0.62 0.84 1.0 0.55
void surface(inout Surface s) {
    float crack = texture(noise, rest.xy * 0.7 + rest.z * 0.3).r;
    s.colour = tint.rgb * (0.75 + 0.35 * crack);
    s.rough = 0.12;
    s.glow = tint.rgb * 0.25 * edge;
    s.alpha = clamp(tint.a * (0.55 + 0.5 * crack) + edge * edge * 0.5, 0.0, 0.95);
}
