// The soft dark spot under a body where no sun throws its shadow.
look    blended unlit shadowless unfogged two_sided
void shape(inout Vertex v) { v.seen *= 1.0 - 0.12 / max(length(v.seen), 1.0); }    // a little nearer to the eye: over whatever lies on the floor
void surface(inout Surface s) {
    float r = length(uv * 2.0 - 1.0);
    s.colour = vec3(0.0);
    s.alpha *= 0.9 * band(1.0, 0.35, r);
}
