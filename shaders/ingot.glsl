// Small pieces of metal that were hot a moment ago.
look  shadowless
each  float heat
void surface(inout Surface s) {
    s.colour = vec3(0.12, 0.10, 0.09);
    s.rough = 0.5, s.metal = 0.8;
    s.glow = mix(vec3(0.5, 0.05, 0.0), vec3(1.0, 0.6, 0.2), heat) * heat * 4.0;
}
