// A bought coat of a mount: its fur sinks into the dark, and light runs along its edges.
look  blended unlit shadowless
value vec3  glow = 0.3 0.95 1
value float flicker = 0
value float darken = 0.25              // share of the fur's own light that goes
value float rim = 1
void surface(inout Surface s) {
    float wave = texture(noise, rest.xy * 0.5 + vec2(0.0, -seconds * 0.35)).r, burns = mix(1.0, band(0.35, 0.75, wave) * 1.8, flicker);
    float vein = band(0.05, 0.0, abs(texture(noise, rest.zy * 0.35 + seconds * 0.02).g - 0.5));
    s.alpha = max(darken, 0.05);
    s.colour = glow * (rim * 1.6 * edge * edge + 0.5 * vein) * burns / s.alpha;
}
