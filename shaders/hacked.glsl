// A monster that somebody has turned: violet over its own colours, and now and then the other colour for a moment.
look  blended unlit shadowless
void surface(inout Surface s) {
    float torn = step(0.92, fract(seconds * 1.1)), row = scatter(vec2(floor(rest.y * 22.0), floor(seconds * 9.0)));
    vec3 c = mix(vec3(0.42, 0.05, 1.0), vec3(0.05, 0.85, 1.0), max(torn, step(0.86, row)));
    s.colour = c * (0.45 + 1.2 * edge * edge) * steady;
    s.alpha = 0.40 + 0.15 * sin(9.0 * seconds) + 0.20 * torn;
}
