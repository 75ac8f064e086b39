// A pool of journals: lines of writing drift under its skin, rings go over it, its shore is frayed.
look    added unlit shadowless
value   vec4 tint = 0.12 0.67 0.40 1
value   vec4 center = 0 0 48 0               // its middle (x, z) and radius
void surface(inout Surface s) {
    vec2 p = place.xz - center.xy;
    float r = length(p), shore = center.z * (0.72 + 0.34 * texture(noise, normalize(p + 0.001) * 0.11).r), inside = band(shore, shore - 2.5, r), fine = length(fwidth(p));
    vec2 bend = (texture(noise, p * 0.03 + seconds * 0.006).rg - 0.5) * 1.6, q = p + bend, row = vec2(0.0, floor(q.y / 0.9));
    float x = q.x + seconds * (0.5 + 1.2 * scatter(row.yy)), word = floor(x / 0.42), written = step(0.30, scatter(vec2(floor(word / 7.0), row.y))) * step(0.22, scatter(vec2(word, row.y)));
    float text = written * step(0.25, fract(x / 0.42)) * band(0.30, 0.22, abs(fract(q.y / 0.9) - 0.5)) * band(0.5, 0.12, fine), warned = step(0.955, scatter(vec2(floor(word / 7.0), row.y) + 7.0));
    float ring = band(0.35, 0.0, abs(fract(r * 0.07 - seconds * 0.10 + bend.x * 0.12) - 0.5) * 12.0);
    vec3 light = mix(tint.rgb, vec3(1.0, 0.25, 0.10), warned * text);
    s.colour = light * (inside * (0.030 + 0.26 * text + 0.10 * ring) + 0.9 * band(0.5, 0.05, abs(r - shore + 0.6)) * band(1.5, 0.3, fine)) * steady;
}
