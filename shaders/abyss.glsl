// What lies far below the bridge: not ground but a floor of dead cells, of which one wakes now and then, under slow banks of mist.
look    unlit unfogged shadowless
void surface(inout Surface s) {
    vec2 p = place.xz, one = floor(p / 11.0), f = abs(fract(p / 11.0) - 0.5) * 11.0;
    float far = band(1100.0, 250.0, length(seen)), fine = length(fwidth(p)), grid = band(5.5 - 0.25 - fine, 5.5, max(f.x, f.y)) * min(1.0, 0.6 / (0.25 + fine));
    float wave = texture(noise, p * 0.0016 + seconds * 0.0012).r, cloud = texture(noise, p * 0.0034 - seconds * 0.0018).g;
    float wakes = step(0.984, scatter(one + floor(seconds * 0.25 + 9.0 * scatter(one.yx)))) * band(5.0, 4.2, max(f.x, f.y));
    vec3 hue = mix(vec3(0.30, 0.55, 1.0), vec3(1.0, 0.12, 0.75), band(-520.0, -330.0, p.x));
    s.colour = haze(sight) * (1.0 - far) + far * (vec3(0.0020, 0.0026, 0.0048) + hue * (0.11 * grid * band(0.40, 0.70, wave) + 0.55 * wakes) * band(0.72, 0.35, cloud) + vec3(0.010, 0.013, 0.024) * band(0.40, 0.85, cloud));
}
