// A small moon, cut out of light.
look  added unlit speck shadowless two_sided
each  float turned
void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    p = vec2(p.x * cos(turned) - p.y * sin(turned), p.x * sin(turned) + p.y * cos(turned));
    float r = length(p), soft = max(1.0 - r, 0.0), bow = band(0.60, 0.50, r) * band(0.48, 0.62, length(p - vec2(0.24, 0.07)));
    s.colour *= 2.2 * bow + 0.25 * soft * soft;
    s.colour *= steady;
}
