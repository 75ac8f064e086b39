// A figure that is hardly there: its own folds, and light along the edges.
look  blended deep unlit shadowless
value vec4 tint = 0.45 0.75 1.0 0.9
value float body = 0.42               // how much of it covers what lies behind
void surface(inout Surface s) {
    float rise = texture(noise, rest.xy * 0.6 + vec2(0.0, -seconds * 0.12)).r;
    s.colour = tint.rgb * (0.10 + 0.40 * bright(s.colour) + 1.6 * pow(edge, 2.5));
    s.alpha = tint.a * clamp(body + edge * edge + (rise - 0.45) * 0.5, 0.0, 1.0);
}
