// Lights that drift about their places, each in its own time.
look  added unlit facing shadowless
each  float phase
value vec4  tint = 0.30 0.94 0.50 1.3
void shape(inout Vertex v) { v.seen += vec3(0.25 * sin(0.6 * seconds + phase), 0.18 * sin(1.2 * seconds + phase), 0.25 * cos(0.7 * seconds + phase)); }
void surface(inout Surface s) {
    float r = length(uv * 2.0 - 1.0);
    s.colour = tint.rgb * tint.a * steady;
    s.alpha = (band(0.28, 0.12, r) + 0.14 * band(1.0, 0.0, r)) * (0.75 + 0.25 * sin(2.1 * seconds + 3.0 * phase)) * band(1.5, 5.0, length(seen));
}
