// Black feathers with a violet gleam where light glances off them, and leaves of autumn.
look  cut two_sided shadowless
each  float leaf    // 0 a feather, 1 a leaf
each  float seed
each  float there   // 0 when it has gone
void surface(inout Surface s) {
    float x = uv.x * 2.0 - 1.0, y = uv.y, rib = abs(x);
    vec4 grain = texture(noise, uv * vec2(0.6, 1.7) + seed);
    if (leaf > 0.5) {
        float wide = sin(pow(y, 0.75) * 3.1415927), lobes = 0.78 + 0.22 * abs(sin(y * 16.0 + seed)), veins = band(0.10, 0.02, abs(fract(y * 5.0 - rib * 1.4) - 0.5)) * band(1.0, 0.2, rib);
        s.alpha = max(band(0.04, -0.04, rib - wide * lobes), band(0.06, 0.03, rib) * step(0.9, y)) * there;
        vec3 tint = mix(mix(vec3(0.75, 0.10, 0.02), vec3(0.95, 0.42, 0.03), fract(seed * 3.7)), vec3(0.85, 0.62, 0.08), fract(seed * 7.3) * 0.7);
        s.colour = tint * (0.65 + 0.5 * grain.r) * (1.0 - 0.35 * max(veins, band(0.07, 0.02, rib)));
        s.rough = 0.7, s.leaf = 0.6;
        s.glow = s.colour * 0.12;
        return;
    }
    float vane = pow(max(sin(min(y * 1.08, 1.0) * 3.1415927), 0.0), 0.6) * (x > 0.0 ? 0.95 : 0.7), torn = band(0.42, 0.62, grain.g) * band(0.25, 0.6, rib) * 0.8;
    s.alpha = max(band(0.05, -0.05, rib - vane) * (1.0 - torn), band(0.09, 0.05, rib)) * there;
    float barbs = 0.6 + 0.4 * sin((y * 1.6 - rib * 0.35) * 120.0), glance = pow(edge, 1.5);
    s.colour = mix(vec3(0.012, 0.010, 0.020) * (0.7 + barbs), vec3(0.10, 0.09, 0.11), band(0.08, 0.04, rib));
    s.rough = 0.45, s.rim = 0.5;
    s.glow = vec3(0.26, 0.10, 1.0) * (0.02 + 0.5 * glance) * (0.3 + 0.7 * barbs * grain.r);
}
