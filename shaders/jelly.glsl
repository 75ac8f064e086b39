// Jelly: its colour glows through, clearer in the middle than along the edges.
look  blended deep
value vec4 tint = 1 1 1 0.72
void surface(inout Surface s) {
    s.colour *= tint.rgb;
    s.rough = 0.3;
    s.leaf = 0.6;
    s.glow = s.colour * (0.10 + 0.25 * edge);
    s.alpha = tint.a * (0.85 + 0.35 * edge);
}
