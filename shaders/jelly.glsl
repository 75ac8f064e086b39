// Jelly: its colour glows through, clearer in the middle than along the edges, where a dark core shows.
look  blended deep
value vec4 tint = 1 1 1 0.72
void surface(inout Surface s) {
    s.colour *= tint.rgb;
    s.rough = 0.3;
    s.leaf = 0.3;
    s.glow = s.colour * (0.02 + 0.25 * edge);
    s.alpha = tint.a * (0.5 + 0.8 * edge);
}
