// Round the place where players fight: runes that rise in one half, signs that fall in the other. uv.x metres all round, uv.y over the ground.
look    added unlit shadowless two_sided unfogged
value   vec4 size = 238.8 7 0 0               // its length and height
float carved(vec2 p, float h) {               // a stem and two or three strokes
    float wide = 0.055, stem = 0.32 + 0.36 * step(0.5, h), way = h < 0.5 ? 1.0 : -1.0, x = (p.x - stem) * way, g = band(wide, wide * 0.4, abs(x));
    float lean = fract(h * 7.3) < 0.5 ? 0.8 : -0.8, reach = step(0.0, x) * step(x, 0.38);
    g = max(g, reach * band(wide, wide * 0.4, abs(p.y - 0.66 - x * lean) * 0.78));
    if (fract(h * 3.7) > 0.3) g = max(g, reach * band(wide, wide * 0.4, abs(p.y - 0.40 - x * lean) * 0.78));
    if (fract(h * 5.9) > 0.6) g = max(g, reach * band(wide, wide * 0.4, abs(p.y - 0.66 + x * lean) * 0.78));
    return g * step(0.08, p.y) * step(p.y, 0.92);
}
void surface(inout Surface s) {
    float half_way = size.x * 0.5, up = uv.y / size.y, far = length(seen), joint = band(0.0, 4.0, min(abs(uv.x - half_way), min(uv.x, size.x - uv.x)));
    vec3 light;
    if (uv.x < half_way) {
        vec2 at = vec2(uv.x / 1.35, uv.y / 1.75 - seconds * (0.05 + 0.05 * scatter(vec2(floor(uv.x / 1.35), 1.0))));
        float h = scatter(floor(at)), glows = 0.35 + 0.65 * band(-0.2, 1.0, sin(seconds * 0.9 + h * 40.0));
        light = vec3(1.0, 0.46, 0.12) * (1.5 * step(0.35, h) * glows * carved(fract(at), fract(h * 17.0)) + 0.10 + 0.30 * band(0.35, 0.0, up));
    } else {
        vec2 cells = vec2(0.42, 0.50), one = floor(uv / cells), p = fract(uv / cells);
        float column = scatter(vec2(one.x, 5.0)), fall = fract(uv.y / 9.0 + seconds * (0.10 + 0.16 * column) + column * 7.0), tail = pow(1.0 - fall, 5.0);
        float sign = scatter(one + floor(seconds * (2.0 + 3.0 * column))), g = 0.0;
        vec2 bits = floor(p * vec2(3.0, 4.0));
        g = step(0.48, scatter(bits + sign * 91.0)) * step(0.10, p.x) * step(p.x, 0.90) * step(0.08, p.y) * step(p.y, 0.92);
        vec3 hue = mix(vec3(1.0, 0.18, 0.80), vec3(0.20, 0.90, 1.0), step(0.8, column));
        light = mix(hue, vec3(1.0), 0.5 * step(fall, 0.05)) * (1.9 * g * tail * step(0.25, column)) + vec3(1.0, 0.18, 0.80) * (0.07 + 0.26 * band(0.35, 0.0, up));
    }
    s.colour = light * steady;
    s.alpha = band(1.0, 0.45, up) * mix(0.35, 1.0, joint) * band(12.0, 22.0, far) * band(320.0, 220.0, far);
}
