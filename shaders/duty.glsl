// The mark under a monster that has a duty: a ring, and the duty's sign in it, on a dark ground so that snow doesn't drown it.
look  blended unlit two_sided shadowless
each  float glyph     // 0 healer, 1 shield-bearer, 2 herald, 3 trapper, 4 cursed
each  float beat      // of its pulse, in radians

float line(float d, float wide) { return band(wide, 0.35 * wide, abs(d)); }
float stroke(vec2 p, vec2 a, vec2 b, float wide) {
    vec2 d = b - a;
    return band(wide, 0.4 * wide, length(p - a - d * clamp(dot(p - a, d) / dot(d, d), 0.0, 1.0)));
}
float hexagon(float r, float a) { return r * cos(mod(a + 0.5235988, 1.0471976) - 0.5235988); }

float sign_of(vec2 p, float r, float a) {
    vec2 q = abs(p);
    if (glyph < 0.5) return float((q.x < 0.12 && q.y < 0.46) || (q.y < 0.12 && q.x < 0.46));
    if (glyph < 1.5) return line(hexagon(r, a) - 0.44, 0.09) + 0.8 * line(hexagon(r, a) - 0.22, 0.06);
    if (glyph < 2.5) return stroke(q, vec2(0.38, 0.02), vec2(0.0, -0.36), 0.1) * step(p.y, 0.1) + stroke(q * vec2(1.0, sign(p.y)), vec2(0.38, 0.38), vec2(0.0, 0.0), 0.1);
    if (glyph < 3.5) return line(r - 0.28 - 0.36 * abs(fract(a * 2.2281692) - 0.5), 0.08) + 0.7 * line(r - 0.13, 0.05);
    return line(r - 0.42 * (0.55 + 0.45 * pow(abs(cos(2.5 * a)), 3.0)), 0.08) + step(r, 0.13);
}

void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float r = length(p), a = atan(p.y, p.x);
    if (r > 1.0) discard;
    float dashes = step(0.45, fract(16.0 * a / 6.2831853 + 0.08 * seconds)), lines = line(r - 0.90, 0.075) + 0.9 * line(r - 0.74, 0.045) * dashes + min(sign_of(p, r, a), 1.0);
    s.colour = mix(vec3(0.01, 0.012, 0.02), s.colour * 1.1, clamp(1.6 * lines, 0.0, 1.0)) * steady;
    s.alpha *= clamp(lines * (0.8 + 0.2 * sin(beat)) * 1.1 + 0.42 * band(1.0, 0.88, r), 0.0, 0.95);
}
