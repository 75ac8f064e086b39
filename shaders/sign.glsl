// Signs of light that lie on ground and water, however it rises: shock waves, circles of letters, cracks, warnings.
look    added unlit shadowless two_sided
each    float kind      // which one × 4, and its detail
each    float grown     // how far it has spread
each    float turned
each    float heights   // where they stand in the table: nine rows of nine
picture cracks
picture people    // their trim sheet: its lower half holds the emblems

void shape(inout Vertex v) {
    ivec2 at = ivec2((v.rest.xz + 0.5) * 8.0 + 0.5);
    int i = at.y * 9 + at.x;
    v.seen.y = cell(int(heights) + i / 4)[i & 3] + 0.06 - eye.y;
    v.seen *= 1.0 - 0.45 / max(length(v.seen), 1.5);    // a little nearer to the eye: grass and feet in it are lit as well
}

float line(float at, float r, float wide) { return band(wide, wide * 0.3, abs(r - at)); }

float wave(float r, vec2 p, float large) {
    float torn = texture(noise, p * 0.21 + turned).r, front = band(0.97 - 0.17 * large, 0.97, r) * band(1.0, 0.975, r);
    return front * (0.55 + 0.9 * torn) + 0.22 * r * r * r * r * band(1.0, 0.9, r) * torn;
}

float circle(vec2 p, float r, float thin, int detail, float pen) {
    float a = atan(p.y, p.x) + turned, g = line(0.95, r, thin * 1.3) + 0.8 * line(0.80, r, thin);
    float letter = a / 6.2831853 * 24.0, u = fract(letter), w = (r - 0.82) / 0.11, h = fract(sin(floor(mod(letter, 24.0)) * 12.9898) * 43758.5453);
    if (w >= 0.0 && w <= 1.0 && u > 0.18 && u < 0.82) {  // strokes of about the same breadth in every size
        vec3 off = abs(vec3(w - 0.5, u - 0.5 + (h - 0.5) * 0.4, w - (h <= 0.5 ? 0.2 : 0.8))) / (pen * vec3(0.12, 0.07, 0.08));
        g += 0.85 * band(1.15, 0.85, min(min(off.x, off.y), off.z));
    }
    if (detail >= 2) {
        for (float k = 0.0; k < 2.0; k++) {
            float b = a - 2.4 * turned + k * 0.5235988;
            g += 0.9 * line(0.62, r * cos(mod(b, 1.0471976) - 0.5235988), thin);
        }
        g += 0.6 * line(0.45, r, thin);
    }
    if (detail >= 3) {
        float heart = max(0.0, 1.0 - r / 0.45);
        g += heart * heart * (0.55 + 0.25 * sin(6.0 * seconds));
        if (r > 0.45 && r < 0.78) g += 0.6 * pow(abs(sin(6.0 * a - 2.0 * turned)), 24.0 / (pen * pen)) * pen;
    }
    return g + 0.10 * band(1.0, 0.3, r);
}

float arms(vec2 p, float half_size) {
    vec2 q = abs(vec2(p.x * cos(turned) - p.y * sin(turned), p.x * sin(turned) + p.y * cos(turned)));
    float along = max(q.x, q.y), a = min(min(q.x, q.y) * half_size / 0.55, 1.0), bars = fract(14.0 * along) > 0.8 && a < 0.5 ? 0.5 : 0.0;
    float front = band(grown, grown - 0.08, along), tip = 2.0 * band(grown - 0.14, grown, along) * (1.0 - a);
    return (2.2 * pow(1.0 - a, 6.0) + 0.6 * pow(1.0 - a, 1.6) + bars + tip) * front * (1.0 - 0.35 * along);
}

vec3 pixels(vec2 p, float half_size, vec3 c, int detail) {
    vec2 at = p * clamp(3.2 * half_size, 6.0, 22.0);
    float row = floor(at.y), beat = floor(9.0 * seconds);
    if (scatter(vec2(3.1 * row, beat)) > 0.7) at.x += scatter(vec2(row, floor(18.0 * seconds))) - 0.5;
    vec2 one = floor(at), f = abs(fract(at) - 0.5);
    float lit = step(0.80, scatter(one + floor(7.0 * seconds))), r = length(p), solid = band(0.46, 0.40, max(f.x, f.y));
    vec3 other = detail == 0 ? c.grb : bright(c) * (detail == 1 ? vec3(2.6, 0.1, 1.8) : one.x > 0.0 ? vec3(2.6, 0.05, 0.3) : vec3(0.05, 1.3, 1.2));
    return (scatter(one * 1.7) > 0.5 ? c : other) * (0.5 * band(0.44, 0.5, max(f.x, f.y)) + 0.8 * lit * solid) * band(1.0, 0.86, r);
}

// A wheel of six petals, as they are carved over gates, and rays round it.
float sun(vec2 p, float r, float thin) {
    float a = atan(p.y, p.x), fold = mod(a + 0.5235988, 1.0471976) - 0.5235988, ray = abs(fract(a * 1.9098593) - 0.5) * 2.0;
    vec2 q = r * 1.92 * vec2(cos(fold), sin(fold));
    float petal = max(length(q - vec2(0.5, 0.8660254)), length(q - vec2(0.5, -0.8660254)));
    float wheel = r < 0.53 ? line(1.0, petal, 2.2 * thin) + 0.35 * band(1.0, 0.55, petal) : 0.0;
    float rays = band(0.60, 0.63, r) * band(2.6 * (0.96 - r), 2.6 * (0.96 - r) - 0.15, ray);
    return wheel + line(0.55, r, thin) + rays * (0.4 + 0.8 * band(0.95, 0.6, r)) + 0.25 * band(1.0, 0.0, r);
}
// A crescent, and its faces from new to full round it.
float moon(vec2 p, float r, float thin) {
    float a = atan(p.y, p.x) * 1.2732395, k = floor(a + 0.5), way = k / 1.2732395;
    vec2 q = p - 0.75 * vec2(cos(way), sin(way));
    float shade = 0.26 * cos(k * 0.7853982), disc = band(0.125, 0.11, length(q));
    float faces = line(0.12, length(q), thin) + disc * band(0.11, 0.13, length(q - vec2(shade, 0.0)));
    float bow = band(0.44, 0.42, r) * band(0.35, 0.37, length(p - vec2(0.17, 0.05)));
    return 1.2 * bow + faces + 0.8 * line(0.56, r, thin) + line(0.94, r, thin) + 0.18 * band(1.0, 0.0, r);
}

// An emblem as it is stitched on backs, in light: what differs from its ground.
float emblem(vec2 p, float which) {
    vec2 corner = vec2(mod(which, 4.0), 8.0 + floor(which / 4.0)), cells = vec2(0.25, 0.0625);
    vec3 ground = textureLod(people, (corner + 0.03) * cells, 0.0).rgb;
    vec3 stitch = texture(people, (corner + 0.5 + vec2(0.5, -0.5) * p) * cells).rgb;
    return band(0.12, 0.35, length(stitch - ground)) * band(0.84, 0.82, length(p));
}

void surface(inout Surface s) {
    go_with_house();
    s.colour *= steady;
    vec2 p = uv * 2.0 - 1.0;
    int what = int(kind + 0.5) >> 2, detail = int(kind + 0.5) & 3;
    if (what == 2) {
        float c = cos(turned), q = sin(turned), r = length(p);
        vec2 at = vec2(p.x * c - p.y * q, p.x * q + p.y * c) * 0.5 + 0.5;
        s.alpha *= texture(cracks, at).r * band(1.0, 0.5, r) + 0.45 * pow(max(0.0, 1.0 - r / 0.32), 2.0);
        return;
    }
    float half_size = 0.5 * length(dFdx(seen.xz)) / max(length(dFdx(rest.xz)), 1e-6), large = clamp(2.0 / half_size, 0.35, 1.0);
    if (what == 4) {
        s.alpha *= arms(p, half_size);
        return;
    }
    if (what == 5) {
        s.colour = pixels(p, half_size, s.colour, detail);
        return;
    }
    if (what == 8) {
        s.alpha *= emblem(vec2(p.x * cos(turned) - p.y * sin(turned), p.x * sin(turned) + p.y * cos(turned)), grown);
        return;
    }
    if (what >= 6) {
        vec2 at = vec2(p.x * cos(turned) - p.y * sin(turned), p.x * sin(turned) + p.y * cos(turned)) / max(grown, 0.001);
        float far = length(at), thin = 0.018 * large + 0.7 * fwidth(far);
        s.alpha *= far > 1.0 ? 0.0 : what == 6 ? moon(at, far, thin) : sun(at, far, thin);
        return;
    }
    float r = what == 3 ? length(p) * 1.04 : length(p) / max(grown, 0.001);
    if (r > 1.0) discard;
    if (what == 0) s.alpha *= wave(r, p / max(grown, 0.001), large);
    else if (what == 1) s.alpha *= circle(p / max(grown, 0.001), r, 0.020 * large + 0.7 * fwidth(r), detail, large) * mix(0.6, 1.0, large);
    else {
        float rim = band(0.88, 0.95, r) * band(1.0, 0.97, r) * 0.9, disc = band(grown, grown - 0.06, r) * (0.10 + 0.22 * band(grown - 0.3, grown, r));
        float ticks = band(0.80, 0.82, r) * band(0.88, 0.86, r) * band(0.42, 0.46, abs(fract((atan(p.y, p.x) + seconds * 0.6) * 3.8197186) - 0.5)) * 0.7;
        s.alpha *= max(max(rim, ticks), disc);
    }
}
