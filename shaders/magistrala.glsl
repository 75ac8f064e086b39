// The bridge's deck: black glass between two lines; arrows of light lead over it, magenta where the city is, pale blue where it ends.
look
value   vec4 ends = -340 -466 -372 4.5      // x of the city's end, x of the District's, the axis' z, half its width
void surface(inout Surface s) {
#ifndef DEPTH
    vec3 at = place;
    float t = clamp((at.x - ends.y) / (ends.x - ends.y), 0.0, 1.0), aside = abs(at.z - ends.z), fine = length(fwidth(at.xz)), thin = 0.035 + 0.6 * fine, dim = min(1.0, 0.08 / thin);
    vec3 light = mix(vec3(0.55, 0.75, 1.0), vec3(1.0, 0.10, 0.70), t * t), up = vec3(step(0.5, s.normal.y));
    float plank = abs(fract(at.x / 2.4) - 0.5) * 2.4, seam = band(1.2 - thin, 1.2, plank);
    float rim = band(thin * 1.6, thin * 0.5, abs(aside - ends.w + 0.32)), step_ = (at.x + aside * 1.2) / 7.0 + seconds * 0.45, arrow = band(thin * 2.4, thin, abs(fract(step_) - 0.5) * 7.0) * step(aside, 1.5);
    vec2 q = vec2(abs(fract(at.x / 1.2) - 0.5) * 1.2, abs(aside - ends.w + 0.95));
    float hem = max(band(thin * 1.4, thin * 0.4, abs(q.x + q.y - 0.36)), band(thin * 1.2, thin * 0.3, abs(q.y - 0.42))) * step(q.y, 0.45);
    float pane = scatter(vec2(floor(at.x / 2.4 + 0.5), step(0.0, at.z - ends.z)));
    s.colour = vec3(0.012, 0.014, 0.020) * (0.7 + 0.6 * pane);
    s.rough = 0.08 + 0.08 * pane;
    s.metal = 0.3;
    s.glow = light * up * dim * (1.5 * rim + 0.75 * hem + 0.8 * arrow + 0.10 * seam) + light * (1.0 - up) * 0.008;
#endif
}
