// Light on the ground round who bought it: a seal under his feet, or one of the prints that he leaves. On a dark ground of its own, so
// that neither snow nor sun drowns it.
look  blended unlit two_sided shadowless
each  float design   // its number
each  float trail    // 1: a print

float line(float d, float wide) { return band(wide, 0.35 * wide, abs(d)); }
float inside(float d) { return band(0.03, -0.03, d); }
float stroke(vec2 p, vec2 a, vec2 b, float wide) {
    vec2 d = b - a;
    return line(length(p - a - d * clamp(dot(p - a, d) / dot(d, d), 0.0, 1.0)), wide);
}
vec2 turned(vec2 p, float a) { return vec2(p.x * cos(a) - p.y * sin(a), p.x * sin(a) + p.y * cos(a)); }
/// The nearest of n equal parts round the middle, its own axis along +x.
vec2 part_of(vec2 p, float n) {
    float step_ = 6.2831853 / n, a = atan(p.y, p.x);
    return length(p) * vec2(cos(mod(a + 0.5 * step_, step_) - 0.5 * step_), sin(mod(a + 0.5 * step_, step_) - 0.5 * step_));
}
float hexagon(vec2 p) { p = abs(p); return max(p.x * 0.8660254 + p.y * 0.5, p.y); }
float star(vec2 p, float n, float far, float waist) {  // below 0 inside
    vec2 q = part_of(p, n);
    q.y = abs(q.y);
    float half_ = 3.1415927 / n;
    vec2 tip = vec2(far, 0.0), low = waist * vec2(cos(half_), sin(half_)), d = low - tip;
    return dot(q - tip, normalize(vec2(-d.y, d.x)) * -1.0);
}

float hora(vec2 p, float r) {                                   // twelve who dance with joined hands round a flower
    vec2 q = part_of(turned(p, 0.22 * seconds), 12.0) - vec2(0.66, 0.0);
    float beat = 0.015 * sin(5.0 * seconds + 2.0 * floor(6.0 * atan(p.y, p.x))), up = q.x + beat;
    float head = inside(length(vec2(up - 0.14, q.y)) - 0.036), skirt = inside(max(abs(q.y) - 0.030 - 0.34 * max(0.0, 0.05 - up), max(-0.13 - up, up - 0.09)));
    float hands = line(up - 0.045 + 1.6 * q.y * q.y, 0.022) * step(abs(q.y), 0.19);
    float petals = line(r - 0.26 - 0.09 * cos(8.0 * atan(p.y, p.x) + 0.5 * seconds), 0.035) + inside(r - 0.07);
    return head + skirt + 0.8 * hands + 0.8 * petals + 0.5 * line(r - 0.44, 0.02);
}
float solar(vec2 p, float r) {
    vec2 q = turned(p, -0.12 * seconds);
    float rays = inside(star(q, 16.0, 0.80, 0.44)) * step(0.40, r), long_rays = inside(star(turned(q, 0.19634954), 8.0, 0.88, 0.36)) * step(0.40, r);
    float face = line(r - 0.33, 0.05) + inside(r - 0.13) + 0.7 * line(r - 0.22, 0.02);
    return 0.55 * rays + 0.6 * long_rays + face;
}
float dragon(vec2 p, float r) {                                 // an eye that now and then blinks, in a ring of scales
    float open_ = 1.0 - 0.92 * band(0.985, 1.0, abs(sin(0.7 * seconds))), x = p.x / 0.62;
    float lid = abs(p.y) / max(open_, 0.05) - 0.40 * (1.0 - x * x);
    float iris = inside(length(vec2(p.x, p.y)) - 0.30) * inside(lid), slit = inside(abs(p.x) - 0.065 * (1.0 - p.y * p.y / 0.1));
    float fibres = 0.45 + 0.35 * sin(26.0 * atan(p.y, p.x) + 3.0 * sin(9.0 * r));
    vec2 s = vec2(14.0 * atan(p.y, p.x) / 3.1415927, (r - 0.66) * 12.0);
    s.x += 0.5 * mod(floor(s.y), 2.0);
    float scale = line(length(fract(s) - vec2(0.5, 0.0)) - 0.52, 0.16) * step(0.66, r) * step(r, 0.90);
    return line(lid, 0.05) * step(abs(x), 1.0) + iris * fibres * (1.0 - slit) + 0.7 * scale;
}
float compass(vec2 p, float r) {
    vec2 q = turned(p, 0.10 * sin(0.8 * seconds) + 0.04 * sin(2.3 * seconds));
    float far = inside(star(q, 4.0, 0.80, 0.17)), near_ = inside(star(turned(q, 0.78539816), 4.0, 0.52, 0.17)) * (1.0 - far);
    vec2 h = part_of(q, 4.0), k = part_of(turned(q, 0.78539816), 4.0);
    float ticks = step(0.80, r) * step(r, 0.88) * band(0.35, 0.2, abs(fract(32.0 * atan(p.y, p.x) / 6.2831853) - 0.5));
    return far * (h.y > 0.0 ? 1.0 : 0.38) + near_ * (k.y > 0.0 ? 0.8 : 0.28) + 0.6 * ticks + 0.7 * line(r - 0.60, 0.02) * (1.0 - far);
}
float neon(vec2 p, float r) {                                   // cells that light up one after another
    vec2 g = p * 5.0, size = vec2(1.0, 1.7320508), a = mod(g, size) - 0.5 * size, b = mod(g - 0.5 * size, size) - 0.5 * size;
    vec2 cell = dot(a, a) < dot(b, b) ? a : b, number = g - cell;
    float edge_ = line(0.5 - hexagon(cell.yx), 0.07), chance = fract(sin(dot(number, vec2(12.99, 78.23))) * 437.58);
    float lit = band(0.80, 1.0, sin(1.7 * seconds + 6.28 * chance)), big = hexagon(p);
    return (edge_ * 0.55 + 0.75 * lit * inside(hexagon(cell.yx) - 0.34)) * inside(big - 0.74) + line(big - 0.79, 0.035);
}
float eclipse(vec2 p, float r) {
    float a = atan(p.y, p.x), flames = texture(noise, vec2(a * 0.4774648, r * 0.35 - 0.05 * seconds)).r;
    float crown = band(0.72, 0.36, r + 0.25 * (0.5 - flames)) * step(0.34, r), edge_ = line(r - 0.35, 0.04) * (0.55 + 0.45 * cos(a - 0.5 * seconds));
    vec2 q = part_of(turned(p, 0.08 * seconds), 8.0) - vec2(0.80, 0.0);
    float moons = inside(length(q) - 0.055) * (1.0 - 0.8 * inside(length(q - vec2(0.0, 0.05 * cos(4.0 * a))) - 0.05));
    return 0.9 * crown + edge_ + 0.9 * moons;
}

float sole(vec2 p) {                                            // of a shoe, from heel to toes; below 0 inside
    float wide = mix(0.20, 0.29, band(-0.3, 0.45, p.y)) - 0.07 * band(0.35, 0.0, abs(p.y + 0.12));
    return length(vec2(p.x / wide, max(abs(p.y) - 0.42, 0.0) / 0.27)) - 1.0;
}
float print(vec2 p) {
    float in_ = band(0.12, -0.12, sole(p)), rim_ = line(sole(p), 0.22), grains = texture(noise, p * 0.35 + design).r;
    vec2 toes = p - vec2(0.0, 0.28), heel = p + vec2(0.0, 0.42);
    if (design < 1.5) return 0.25 * in_ + inside(length(toes) - 0.15 - 0.10 * cos(5.0 * atan(toes.y, toes.x))) + inside(length(heel) - 0.10 - 0.07 * cos(5.0 * atan(heel.y, heel.x)));
    if (design < 2.5) {
        vec2 a = part_of(toes, 6.0), b = part_of(heel, 6.0);
        return 0.30 * in_ * (0.5 + grains) + stroke(a, vec2(0.0), vec2(0.30, 0.0), 0.05) + stroke(vec2(a.x, abs(a.y)), vec2(0.15, 0.0), vec2(0.24, 0.09), 0.04) + stroke(b, vec2(0.0), vec2(0.19, 0.0), 0.045);
    }
    if (design < 3.5) return in_ * (0.25 + 1.5 * band(0.45, 0.75, grains + 0.08 * sin(6.0 * seconds + 20.0 * p.y))) + 0.5 * rim_;
    if (design < 4.5) {
        vec2 g = vec2(abs(p.x), p.y);
        return 0.9 * rim_ + in_ * (stroke(g, vec2(0.0, -0.6), vec2(0.0, 0.5), 0.04) + stroke(g, vec2(0.0, 0.05), vec2(0.15, 0.2), 0.04) + stroke(g, vec2(0.15, 0.2), vec2(0.15, 0.42), 0.04) + inside(length(g - vec2(0.15, 0.46)) - 0.05) + inside(length(heel) - 0.07));
    }
    if (design < 5.5) return 0.16 * in_ + inside(star(toes, 4.0, 0.33, 0.07)) + inside(star(heel, 4.0, 0.22, 0.05)) + inside(star(p - vec2(0.22, -0.05), 4.0, 0.14, 0.035)) + inside(star(p + vec2(0.2, 0.1), 4.0, 0.10, 0.03));
    return 0.35 * in_ * grains + 0.7 * line(sole(p) + 0.25 * sin(9.0 * p.y + 2.0 * seconds), 0.22) * in_ + 0.9 * line(length(toes) - 0.12, 0.04) + 0.8 * line(length(heel) - 0.07, 0.04) + 0.8 * line(length(p - vec2(0.14, -0.08)) - 0.05, 0.03);
}

void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float r = length(p), lines;
    if (r > 1.0) discard;
    if (trail > 0.5) lines = print(p);
    else {
        lines = design < 1.5 ? hora(p, r) : design < 2.5 ? solar(p, r) : design < 3.5 ? dragon(p, r) : design < 4.5 ? compass(p, r) : design < 5.5 ? neon(p, r) : eclipse(p, r);
        lines += line(r - 0.94, 0.035) + 0.5 * line(r - 0.90, 0.015);
    }
    lines = min(lines, 1.2);
    float ground = trail > 0.5 ? 0.30 * band(0.5, -0.3, sole(p)) : 0.30 * band(1.0, 0.80, r), lit = clamp(1.5 * lines, 0.0, 1.0);
    s.colour = mix(s.colour * 0.10, s.colour * (0.9 + 0.5 * lines), lit) * steady;
    s.alpha *= clamp(0.85 * lines + ground, 0.0, 0.92);
}
