// Somebody who fell and walks on: his own things in the grey of graves, and a green light that runs along him.
look  two_sided
picture color
void surface(inout Surface s) {
#if HAS_color
    s.colour *= texture(color, uv).rgb;
#endif
    float flicker = 0.8 + 0.2 * sin(6.0 * seconds);
    s.colour = vec3(0.55, 0.66, 0.60) * bright(s.colour);
    s.rough = 0.8;
    s.glow = vec3(0.09, 0.88, 0.27) * (edge * edge * edge * 1.2 * flicker) + vec3(0.001, 0.006, 0.002);
}
