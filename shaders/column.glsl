// Light that stands up from the ground: bright along its edges, thinner with its height, with streaks that rise in it.
look  added covers unlit shadowless two_sided
each  float seed
each  float height
void surface(inout Surface s) {
    float high = 1.0 - uv.y, rise = texture(noise, vec2(uv.x * 2.0 + seed, uv.y * height * 0.06 + seconds * 0.7)).r;
    float threads = pow(texture(noise, vec2(uv.x * 5.0 + seed, uv.y * 0.05 + seconds * 0.35)).g, 3.0);
    s.colour *= 0.05 + 0.8 * edge * edge * (0.4 + rise) + 1.8 * threads;
    s.alpha *= pow(1.0 - high, 1.7) * band(1.0, 0.10, edge);
    s.colour *= steady;
}
