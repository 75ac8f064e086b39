// Light along the edges of a program, and lines that run up it.
look  added unlit shadowless
value vec4  tint = 0.5 0.9 1 1
value float lines = 0.35
void surface(inout Surface s) {
    float scan = band(0.8, 1.0, fract(place.y * 9.0 - seconds * 0.8)) * lines;
    s.colour = tint.rgb * (0.9 * pow(edge, 3.0) + scan * (0.15 + 0.5 * edge));
}
