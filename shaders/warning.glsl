// Where something is about to land: a ring on the ground, and a disc that reaches it when it lands.
look  added unlit shadowless two_sided
each  float ripe
void surface(inout Surface s) {
    float r = length(uv * 2.0 - 1.0) * 1.04, front = ripe;
    float line = band(0.88, 0.95, r) * band(1.0, 0.97, r) * 0.9, disc = band(front, front - 0.06, r) * (0.10 + 0.22 * band(front - 0.3, front, r));
    s.alpha *= max(line, disc) * band(1.02, 0.98, r);
}
