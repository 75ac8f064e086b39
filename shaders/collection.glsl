// What somebody of the collection leaves on the ground: a seal of light under his feet, or the prints of his steps.
look  added unlit shadowless two_sided covers
each  float design     // 1 to 6
each  float print      // 1: a step's print

void shape(inout Vertex v) { v.seen *= 1.0 - 0.30 / max(length(v.seen), 1.5); }    // a little nearer to the eye: grass is lit as well
const float TURN = 6.2831853;
float s_left = 1.0;    // how much of a print is left
float near_line(vec2 p, vec2 a, vec2 b) {
    vec2 way = b - a;
    return length(p - a - way * clamp(dot(p - a, way) / dot(way, way), 0.0, 1.0));
}
float thin(float d, float wide) { return band(wide, wide * 0.3, abs(d)); }
// Folded into one of n equal parts: x sideways from its middle, y outwards.
vec2 fold(vec2 p, float n, float by) {
    float a = atan(p.x, p.y) + by, part = TURN / n;
    a = a - part * floor(a / part + 0.5);
    return length(p) * vec2(sin(a), cos(a));
}
float foot(vec2 p) { return min(length((p - vec2(0.0, 0.10)) * vec2(1.55, 0.95)) - 0.30, length((p + vec2(0.0, 0.42)) * vec2(1.3, 1.0)) - 0.19); }

float seal(vec2 p, float t, inout vec3 colour) {
    float d = length(p), on = 0.0;
    if (design < 1.5) {                                        // people, hand in hand, round a fire
        vec2 q = fold(p, 14.0, t * 0.22);
        q.y -= 0.70 + 0.012 * sin(t * 3.0 + floor(atan(p.x, p.y) * 4.0));
        float body = band(0.018, 0.006, max(abs(q.x) - 0.045 + 0.30 * max(q.y, -0.10), abs(q.y + 0.03) - 0.085)), head_ = band(0.048, 0.036, length(q - vec2(0.0, 0.125)));
        float arms = thin(near_line(vec2(abs(q.x), q.y), vec2(0.02, 0.045), vec2(0.165, -0.015)), 0.024);
        on = max(max(body, head_), arms) + thin(d - 0.52, 0.014) + thin(d - 0.90, 0.014) * 0.8;
        vec2 f = fold(p, 8.0, -t * 0.1);
        on += band(0.05, 0.0, abs(f.x) - 0.08 * band(0.42, 0.05, f.y)) * band(0.44, 0.36, f.y) * 0.45;
    } else if (design < 2.5) {                                 // the rosette of every gate, with its rays
        vec2 q = fold(p, 6.0, t * 0.12), r = fold(p, 24.0, -t * 0.08);
        float petal = max(length(q - vec2(0.235, 0.22)), length(q - vec2(-0.235, 0.22))) - 0.32;
        on = thin(petal, 0.022) + band(0.0, -0.12, petal) * 0.22 + thin(d - 0.50, 0.016) + thin(d - 0.60, 0.012);
        on += band(0.010, 0.0, abs(r.x) - 0.050 * band(0.92, 0.64, r.y)) * step(0.64, r.y) * (0.6 + 0.4 * sin(t * 2.0 + atan(p.x, p.y) * 3.0));
    } else if (design < 3.5) {                                 // it looks at whoever comes near; now and then it shuts
        float lid = 1.0 - 0.95 * pow(max(sin(t * 0.55), 0.0), 60.0), open_ = 0.54 * lid;
        float almond = abs(p.y) - open_ * (1.0 - p.x * p.x / 0.60), inside = step(almond, 0.0) * step(abs(p.x), 0.775);
        float iris = d - 0.47, slit = abs(p.x) - 0.105 * sqrt(max(1.0 - p.y * p.y / 0.20, 0.0)), fibres = texture(noise, vec2(atan(p.x, p.y) * 1.9098, d * 0.5)).r;
        on = (thin(almond, 0.030) + thin(almond - 0.06, 0.012)) * step(abs(p.x), 0.80);
        on += inside * (thin(iris, 0.022) + step(iris, 0.0) * (step(0.0, slit) * (0.22 + 0.75 * band(0.35, 0.75, fibres)) + thin(slit, 0.02) * step(abs(p.y), 0.45)));
        vec2 q = fold(p, 20.0, t * 0.05);                      // scales
        on += thin(length(q - vec2(0.0, 0.83)) - 0.105, 0.016) * step(0.83, d) + thin(d - 0.83, 0.012);
    } else if (design < 4.5) {
        float needle = 0.12 * sin(t * 0.9) + 0.05 * sin(t * 2.3);
        vec2 q = fold(p, 4.0, needle), r = fold(p, 4.0, needle + TURN / 8.0), m = fold(p, 32.0, 0.0);
        float star = q.x * (q.x > 0.0 ? 1.0 : -1.0) - 0.13 * (1.0 - q.y / 0.78), small = abs(r.x) - 0.10 * (1.0 - r.y / 0.52);
        on = thin(star, 0.014) + step(star, 0.0) * step(0.0, q.x) * 0.6 + (thin(small, 0.012) + step(small, 0.0) * step(r.x, 0.0) * 0.35) * step(0.0, star);
        on += thin(d - 0.84, 0.014) + thin(d - 0.95, 0.010) + thin(m.x, 0.010) * step(0.84, d) * step(d, 0.95);
    } else if (design < 5.5) {                                 // cells that light up one after another
        vec2 g = p * 4.2, r = vec2(1.0, 1.7320508), a = mod(g, r) - r * 0.5, b = mod(g - r * 0.5, r) - r * 0.5, q = dot(a, a) < dot(b, b) ? a : b;
        vec2 cell_ = g - q, h = abs(q);
        float border = 0.5 - max(dot(h, vec2(0.5, 0.8660254)), h.x), middle = length(cell_) / 4.2;
        float wave = band(0.5, 0.0, abs(fract(middle * 0.9 - t * 0.28) - 0.5) * 2.0), lit_ = step(0.55, scatter(floor(cell_ * 3.0 + 0.5) + floor(t * 0.8)));
        on = (band(0.07, 0.02, border) * (0.35 + 0.9 * wave) + lit_ * band(0.10, 0.30, border) * 0.45 * wave) * step(middle, 0.86);
        colour = mix(colour, vec3(0.50, 0.14, 1.0), lit_ * 0.5);
    } else {                                                   // the sun behind the moon
        float corona = texture(noise, vec2(atan(p.x, p.y) * 0.9549, t * 0.03)).r, rays = texture(noise, vec2(atan(p.x, p.y) * 2.8648, t * 0.05 + 0.4)).g;
        on = band(0.030, 0.0, abs(d - 0.46)) * 1.6 + step(0.46, d) * band(0.50 + 0.75 * corona * rays + 0.12, 0.44, d) * 0.9;
        on += band(0.09, 0.0, length(p - 0.46 * vec2(sin(t * 0.3), cos(t * 0.3)))) * 2.2;        // its last light
        vec2 q = fold(p, 12.0, t * 0.06);
        on += thin(length(q - vec2(0.0, 0.90)) - 0.035, 0.014) + thin(d - 0.90, 0.008) * step(0.05, length(q - vec2(0.0, 0.90)));
    }
    return on * band(1.0, 0.96, d);
}

float step_print(vec2 p, float t, inout vec3 colour) {
    float d = length(p), f = foot(p), on = 0.0;
    if (design < 1.5) {                                        // bedstraw blooms where he trod
        vec2 q = fold(p - vec2(0.0, 0.05), 4.0, 0.4), r = fold(p - vec2(0.30, -0.42), 4.0, 0.1), l = fold(p - vec2(-0.32, -0.30), 4.0, 0.9);
        on = band(0.03, -0.02, length(q - vec2(0.0, 0.20)) - 0.15) + band(0.03, -0.02, length(r - vec2(0.0, 0.10)) - 0.075) * 0.9 + band(0.03, -0.02, length(l - vec2(0.0, 0.09)) - 0.065) * 0.8;
        colour = mix(colour, vec3(1.0, 0.95, 0.7), band(0.10, 0.04, length(p - vec2(0.0, 0.05))));
    } else if (design < 2.5) {
        vec2 q = fold(p, 6.0, 0.26);
        on = thin(q.x, 0.035) * step(q.y, 0.62) + thin(near_line(vec2(abs(q.x), q.y), vec2(0.0, 0.28), vec2(0.16, 0.42)), 0.035) + thin(near_line(vec2(abs(q.x), q.y), vec2(0.0, 0.44), vec2(0.11, 0.54)), 0.03);
        on += band(0.35, 0.0, f) * 0.16;
    } else if (design < 3.5) {
        float crack = abs(texture(noise, p * 0.42 + own.zw).r - 0.5);
        on = band(0.02, -0.03, f) * (0.35 + 1.3 * band(0.10, 0.0, crack)) + band(0.22, 0.0, max(f, 0.0)) * 0.20;
        colour = mix(colour, vec3(1.0, 0.72, 0.25), band(0.06, 0.0, crack));
    } else if (design < 4.5) {
        vec2 g = vec2(abs(p.x), p.y);
        on = thin(max(g.x - 0.20, abs(p.y + 0.05) - 0.50), 0.030) + thin(near_line(g, vec2(0.20, 0.2), vec2(0.42, 0.2)), 0.025) + thin(near_line(g, vec2(0.20, -0.3), vec2(0.42, -0.3)), 0.025);
        on += band(0.060, 0.035, length(g - vec2(0.46, 0.2))) + band(0.060, 0.035, length(g - vec2(0.46, -0.3))) + band(0.11, 0.08, max(g.x, abs(p.y + 0.05))) * 0.8;
    } else if (design < 5.5) {
        vec2 q = fold(p, 4.0, 0.0), r = fold(p - vec2(0.38, 0.40), 4.0, 0.0), l = fold(p - vec2(-0.36, -0.44), 4.0, 0.0);
        on = band(0.03, 0.0, abs(q.x) - 0.13 * pow(max(1.0 - q.y / 0.72, 0.0), 2.0)) + band(0.03, 0.0, abs(r.x) - 0.07 * pow(max(1.0 - r.y / 0.26, 0.0), 2.0)) + band(0.03, 0.0, abs(l.x) - 0.06 * pow(max(1.0 - l.y / 0.22, 0.0), 2.0));
        on += band(0.45, 0.0, d) * 0.25;
    } else {
        float grown = 1.0 - 0.55 * s_left, rag = 0.05 * sin(atan(p.x, p.y) * 7.0 + own.z * 9.0);
        on = thin(d - 0.62 * grown + rag, 0.055) + thin(d - 0.38 * grown - rag, 0.035) * 0.7;
        on += step(0.80, texture(noise, p * 1.7 + own.zw).g) * band(0.7 * grown, 0.2, d) * 0.8;
        colour = mix(colour, vec3(0.85, 1.0, 1.0), 0.5);
    }
    return on * band(1.0, 0.9, d);
}

void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    if (length(p) > 1.0) discard;
    s_left = s.alpha;
    vec3 colour = s.colour;
    float on = print > 0.5 ? step_print(p, seconds, colour) : seal(p, seconds, colour);
    s.colour = colour * on * (print > 0.5 ? 0.9 : 0.8) * steady;
}
