// A thin colour over a whole figure: a blow's flash, frost, venom.
look  blended two_sided unlit shadowless
value vec4 tint = 1 0.9 0.8 0.75
void surface(inout Surface s) {
    s.colour = tint.rgb * (0.9 * steady);
    s.alpha = tint.a * (0.4 + 0.6 * edge);
}
