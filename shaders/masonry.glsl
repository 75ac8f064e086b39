// Walls of great squared stones. uv lies on them in metres.
value   vec4 tint = 0.44 0.41 0.45 1
value   vec4 stone = 3.2 1.6 0.85 0        // its width and height; roughness
picture rock

void surface(inout Surface s) {
#ifndef DEPTH
    vec2 p = uv / stone.xy;
    float row = floor(p.y), lay = p.x + 0.5 * mod(row, 2.0) + 0.3 * scatter(vec2(row, 7.0));
    vec2 inside = vec2(fract(lay), p.y - row), gap = min(inside, 1.0 - inside) * stone.xy;
    float fine = length(fwidth(uv)), one = scatter(vec2(floor(lay), row));
    float joint = mix(band(0.01, 0.14, min(gap.x, gap.y)), 0.93, band(0.05, 0.5, fine));
    // Rain runs down from the ledges; the feet of walls are damp and green.
    float run = texture(noise, vec2(uv.x * 0.11, uv.y * 0.013)).g, damp = texture(noise, uv * 0.05).r;
    vec3 colour = tint.rgb * texture(rock, uv * 0.23).rgb * (0.74 + 0.52 * one) * (0.60 + 0.80 * run) * mix(0.48, 1.0, joint);
    if (fine < 0.02) {                                        // from near the same rock once more, finely
        float grit = texture(rock, uv * 1.3).g / max(textureLod(rock, uv * 1.3, 7.0).g, 0.02);
        colour *= mix(1.0, clamp(grit, 0.5, 1.7), 0.8 * band(0.02, 0.006, fine));
    }
    s.colour *= mix(colour, bright(colour) * vec3(0.86, 0.98, 0.62), 0.6 * band(0.50, 0.75, damp + 0.15 * s.normal.y));
    vec3 across = normalize(cross(vec3(0.0, 1.0, 0.0), s.normal) + vec3(1e-4, 0.0, 0.0));
    vec2 rounded = sign(inside - 0.5) * vec2(band(0.14, 0.0, gap.x), band(0.14, 0.0, gap.y)) * band(0.25, 0.02, fine);
    s.normal = normalize(s.normal + across * (rounded.x * mix(0.5, 0.15, abs(s.normal.y))) + vec3(0.0, rounded.y * 0.5 * (1.0 - abs(s.normal.y)), 0.0));
    s.rough = stone.z;
#endif
}
