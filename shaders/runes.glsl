// A lying ring of signs: two thin lines, and strokes between them.
look  added unlit shadowless two_sided
value vec4 tint = 1 0.72 0.3 1
void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float r = length(p), round = atan(p.y, p.x) / 6.2831853 * 14.0, part = fract(round), sign = scatter(vec2(floor(round), 3.0));
    float lines = band(0.03, 0.01, abs(r - 0.94)) + 0.7 * band(0.025, 0.01, abs(r - 0.66));
    float stroke = band(0.09, 0.04, abs(part - 0.5 - (r - 0.8) * (sign - 0.5) * 3.0)) + band(0.03, 0.015, abs(r - 0.74 - 0.12 * sign)) * band(0.32, 0.24, abs(part - 0.5));
    s.colour = tint.rgb * (lines + stroke * band(0.16, 0.11, abs(r - 0.8)));
    s.alpha *= tint.a;
    s.colour *= steady;
}
