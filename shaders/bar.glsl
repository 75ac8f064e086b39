// A piece of a torn picture.
look  added unlit speck shadowless two_sided
void surface(inout Surface s) {
    s.colour *= (fract(uv.x * 7.0 + 11.0 * seconds) < 0.12 ? 0.3 : 1.0) * steady;
}
