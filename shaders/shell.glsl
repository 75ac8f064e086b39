// A raised guard: a shell that shines where one looks along it.
look  added unlit shadowless
value vec4 tint = 0.35 0.62 1.0 1
void surface(inout Surface s) {
    s.colour = tint.rgb * clamp(0.9 * pow(edge, 2.2) + 0.05 * (0.5 + 0.5 * sin(40.0 * uv.y + 3.0 * seconds)), 0.0, 1.0) * steady;
}
