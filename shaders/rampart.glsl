// A wall of light that somebody holds before him: honeycombs, brightest at its border.
look  added unlit shadowless
void surface(inout Surface s) {
    vec2 p = vec2(rest.x, rest.y) * 5.0;
    vec2 a = mod(p, vec2(1.0, 1.7320508)) - vec2(0.5, 0.8660254), b = mod(p + vec2(0.5, 0.8660254), vec2(1.0, 1.7320508)) - vec2(0.5, 0.8660254);
    vec2 h = dot(a, a) < dot(b, b) ? a : b, cell_at = p - h;
    float rim = 0.5 - max(abs(h.x), dot(abs(h), vec2(0.5, 0.8660254))), beat = 0.5 + 0.5 * sin(6.2831853 * scatter(floor(cell_at * 2.0 + 0.5)) + 3.0 * seconds);
    float lines = band(0.07, 0.015, rim), out_to = length(rest.xy);
    s.colour *= lines * (0.35 + 0.9 * out_to * out_to) + 0.10 * beat * band(0.02, 0.3, rim) + 1.1 * pow(edge, 3.0) + 0.05;
    s.colour *= steady;
}
