// A wing of fire: long feathers that burn away at their ends.
look  added covers unlit two_sided shadowless
each  float tail
each  float seed
void surface(inout Surface s) {
    float n = texture(noise, vec2(uv.x * 0.8 + seed * 0.3, uv.y * 0.5 - seconds * 0.9)).r, quills = abs(fract(uv.x * 9.0 + 0.5 * uv.y) - 0.5) * 2.0;
    float ends = 0.72 + 0.28 * (1.0 - quills), left = 1.0 - uv.y / ends + (n - 0.5) * 0.55;
    float lit = band(0.0, 0.25, left) * (0.75 + 0.5 * band(0.55, 0.1, quills));
    s.colour = mix(mix(vec3(1.1, 0.08, 0.01), vec3(2.0, 0.5, 0.05), band(0.1, 0.5, left)), vec3(2.8, 1.7, 0.6), band(0.55, 1.0, left));
    s.alpha *= lit;
    s.colour *= steady;
}
