// A work hall's floor: cast slabs with steel edges, and chequered plates in rows. uv lies on it in metres.
value   vec4 tint = 0.62 0.54 0.44 3          // a: a slab's side
picture color
picture bumps

void surface(inout Surface s) {
#ifndef DEPTH
    vec2 p = uv / tint.a, slab = floor(p), inside = fract(p), gap = min(inside, 1.0 - inside) * tint.a;
    float fine = length(fwidth(uv)), one = scatter(slab), near_by = band(0.03, 0.006, fine), joint = min(gap.x, gap.y);
    // Each slab shows a part of the picture that has no seam, turned another way than its neighbours'.
    vec2 lie = one > 0.5 ? inside : inside.yx;
    lie = vec2(0.03 + 0.94 * abs(step(0.5, fract(one * 7.0)) - lie.x), 0.52 + 0.45 * lie.y - step(0.5, fract(one * 13.0)) * 0.5);
    float broad = texture(noise, uv * 0.037).r, mottled = texture(noise, uv * 0.21).g, grit = texture(noise, uv * 1.9).b, sand = texture(noise, uv.yx * 7.3).r;
    float poured = bright(texture(color, lie).rgb) / max(bright(textureLod(color, lie, 9.0).rgb), 0.02);
    vec3 colour = tint.rgb * (0.50 + 0.14 * one + 0.14 * broad) * mix(1.0, poured, 0.36) * mix(1.0, (0.40 + 1.2 * grit) * (0.25 + 1.5 * sand), 0.75 * near_by);
    colour *= 1.0 - 0.45 * near_by * band(0.66, 0.76, sand * 0.5 + grit * 0.5);                // pits
    vec3 bump = texture(bumps, lie).rgb;
    float rough = 0.72, metal = 0.0;

    // Oil has dripped where machines stood, and wheels have left their lines.
    float oil = band(0.60, 0.72, mottled * 0.45 + broad * 0.55);
    float track = band(0.62, 0.74, texture(noise, vec2(uv.x * 0.05, uv.y * 1.1)).r) * band(0.4, 0.6, broad);
    colour *= 1.0 - 0.55 * oil - 0.14 * track;
    rough -= 0.34 * oil + 0.08 * track;

    vec2 tread = vec2(0.0);
    if (mod(slab.y, 5.0) == 1.0) {                             // plates over a duct: their ridges lie this way and that
        vec2 q = uv * 9.0, r = floor(q), m = fract(q) - 0.5;
        m = mod(r.x + r.y, 2.0) < 0.5 ? vec2(m.x + m.y, m.x - m.y) : vec2(m.x - m.y, m.x + m.y);
        float ridge = band(1.0, 0.55, length(m * vec2(1.25, 4.6))) * band(0.05, 0.012, fine);
        colour = mix(vec3(0.150, 0.135, 0.118), vec3(0.27, 0.24, 0.205), ridge) * (0.65 + 0.5 * mottled + 0.3 * grit * near_by);
        colour = mix(colour, vec3(0.13, 0.060, 0.028), 0.6 * band(0.56, 0.70, mottled));
        tread = m * vec2(1.0, 3.0) * (ridge * (1.0 - ridge) * 1.6), bump = vec3(0.5, 0.5, 1.0), rough = mix(0.52, 0.34, ridge), metal = 0.55;
    }
    // Edges of worn steel, a dark joint between them, and dust beside it.
    float edge_of = band(0.060 + fine, 0.052, joint), cleft = band(0.011 + 0.7 * fine, 0.006, joint) * band(0.10, 0.02, fine);
    colour *= 1.0 - 0.30 * band(0.40, 0.05, joint + 0.2 * (mottled - 0.5));
    colour = mix(colour, vec3(0.150, 0.130, 0.108) * (0.6 + 0.8 * grit), edge_of * 0.85 * band(0.12, 0.03, fine));
    rough = mix(rough, 0.42, edge_of), metal = mix(metal, 0.5, edge_of);
    colour *= 1.0 - 0.88 * cleft;

    s.colour *= colour;
    s.normal = bumped(s.normal, bump, uv, 0.8 * near_by * (1.0 - edge_of));
    vec2 rounded = sign(inside - 0.5) * vec2(band(0.022, 0.008, gap.x), band(0.022, 0.008, gap.y)) * band(0.02, 0.004, fine);
    s.normal = normalize(s.normal + vec3(rounded.x + tread.x, 0.0, rounded.y + tread.y) * 0.5);
    s.rough = rough, s.metal = metal;
#endif
}
