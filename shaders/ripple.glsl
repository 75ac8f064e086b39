// A ring that spreads over ground and water.
look  added unlit shadowless two_sided
void surface(inout Surface s) {
    float r = length(uv * 2.0 - 1.0);
    s.colour *= 0.8;
    s.alpha *= band(0.62, 0.9, r) * band(1.0, 0.92, r);
}
