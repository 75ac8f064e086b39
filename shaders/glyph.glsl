// A letter written in light, cut into the air in straight strokes.
look  added unlit speck shadowless two_sided
each  float letter   // which one
each  float beat
float stroke(vec2 p, vec2 a, vec2 b) {
    vec2 d = b - a;
    return length(p - a - d * clamp(dot(p - a, d) / dot(d, d), 0.0, 1.0));
}
void surface(inout Surface s) {
    vec2 p = (uv * 2.0 - 1.0) * vec2(1.0, -1.0);
    int k = int(letter * 7.999);
    float high = k < 4 ? 0.62 : 0.35, d = stroke(p, vec2(-0.18, -0.62), vec2(-0.18, 0.62));
    d = min(d, stroke(p, vec2(-0.18, high), vec2(0.30, high - 0.34)));
    if ((k & 1) == 1) d = min(d, stroke(p, vec2(-0.18, high - 0.42), vec2(0.30, high - 0.76)));
    if ((k & 2) == 2) d = min(d, stroke(p, vec2(0.30, high - 0.34), vec2(-0.18, high - 0.70)));
    if ((k & 3) == 0) d = min(d, stroke(p, vec2(0.30, -0.62), vec2(0.30, 0.30)));
    if (k > 4) d = min(d, stroke(p, vec2(-0.42, -0.30), vec2(-0.18, -0.05)));
    float thin = band(0.075, 0.03, d), round = max(0.0, 1.0 - length(p));
    s.colour = s.colour * (thin * 1.3 + 0.45 * pow(max(0.0, 1.0 - d * 2.6), 3.0) * round) + vec3(band(0.04, 0.0, d)) * 0.9;
    s.alpha *= 0.75 + 0.35 * beat;
    s.colour *= steady;
}
