// What grafted genes do to a head, to the right arm and to the helmet over that head: stitches of light, bark, scorched skin, plates.
// It is painted where the skin stands at rest, so it never slides on it.
look  blended shadowless two_sided
value vec4  how = 0 1 0 0              // family; stage; 0 a head, 1 the right arm, 2 a helmet; how much it flickers
value vec4  bought = 0 0 0 0           // a colour in place of the family's; a: 1 with one
value vec3  aside = 0 0 0              // from the model's middle to the figure's

#define family int(how.x)
#define stage how.y
#define is_arm (how.z == 1.0)
#define is_helmet (how.z == 2.0)

#ifdef VERTEX
// What moves with the right arm is arm, whatever is worn on it: 9 to 11 are its bones, 22 to 24 its fingers, 7 its shoulder.
void shape(inout Vertex v) {
#ifdef SKINNED
    float arm = 0.0;
    for (int i = 0; i < 4; i++) {
        int bone = int(in_bones[i]);
        arm += in_weights[i] * (bone >= 9 && bone <= 11 || bone >= 22 && bone <= 24 ? 1.0 : bone == 7 ? 0.5 : 0.0);
    }
    v.uv = vec2(arm, 0.0);
#else
    v.uv = vec2(0.0);
#endif
}
#endif

#ifdef PIXEL
const vec3 EYE = vec3(0.0312, 1.6605, 0.0760);

// The normal over a relief that is `high` metres high here.
vec3 raised(vec3 n, float high) {
    vec3 px = dFdx(seen), py = dFdy(seen), a = cross(py, n), b = cross(n, px);
    float size = dot(px, a);
    return normalize(abs(size) * n - sign(size) * (dFdx(high) * a + dFdy(high) * b));
}
// How far the nearest border between cells is; z: the cell's own number. `turns`: cells in a whole turn.
vec3 cells(vec2 p, float turns) {
    vec2 corner_ = floor(p);
    float first = 9.0, second = 9.0, own_number = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++) {
            vec2 c = corner_ + vec2(x, y);
            vec2 key = vec2(mod(c.x, turns), c.y);
            float far = length(c + 0.15 + 0.7 * vec2(scatter(key), scatter(key + 31.7)) - p);
            if (far < first) second = first, first = far, own_number = scatter(key + 7.1);
            else second = min(second, far);
        }
    return vec3(second - first, first, own_number);
}
// Cross-stitch: how much of this spot a small x covers.
float stitch(vec2 p) {
    vec2 c = fract(p) - 0.5;
    return band(0.24, 0.12, abs(abs(c.x) - abs(c.y))) * band(0.50, 0.42, max(abs(c.x), abs(c.y)));
}
// One of the Valley's bands, in stitches: lozenges, waves, ways that lead astray. `row` runs from 0 to 8.
float sewn(float column, float row, float kind) {
    float x = abs(mod(column, 8.0) - 4.0), y = abs(row - 4.0);
    if (row < 0.0 || row > 8.0) return 0.0;
    if (row == 0.0 || row == 8.0) return kind == 1.0 ? 0.0 : 1.0;
    if (kind == 0.0) return x + y == 3.0 || x + y == 0.0 || (x == 4.0 && y == 0.0) ? 1.0 : 0.0;
    if (kind == 1.0) return y == x || y == 4.0 - x ? 1.0 : 0.0;
    return x + y == 3.0 || x + y == 1.0 || x == 4.0 && y > 1.0 ? 1.0 : 0.0;
}

void surface(inout Surface s) {
    vec3 p = rest + aside;
    float flicker = how.w;
    if (flicker > 0.0) p.x += (scatter(vec2(floor(p.y * 55.0), floor(seconds * 24.0))) - 0.5) * 0.035 * flicker;

    // Where on the body: turns round it, metres along it, and how far the graft has got there.
    float turn_, along, on;
    if (is_arm) {
        if (uv.x < 0.1) discard;
        vec3 axis = p.y > 1.187 ? mix(vec3(-0.262, 1.187, -0.062), vec3(-0.182, 1.450, -0.020), (p.y - 1.187) / 0.263)
                                : mix(vec3(-0.302, 0.880, -0.005), vec3(-0.262, 1.187, -0.062), (p.y - 0.880) / 0.307);
        turn_ = atan(p.x - axis.x, p.z - axis.z) / 6.2831853;
        along = p.y - 0.80;                                   // 0 at the fingers, 0.7 on the shoulder
        on = min(mix(0.26, 0.60, (stage - 1.0) / 2.0) - along, (uv.x - 0.35) * 0.25);
    } else {
        turn_ = atan(p.x, p.z + 0.012) / 6.2831853;
        along = p.y - 1.46;
        on = 1.0;
    }
    vec4 cloud = texture(noise, vec2(turn_, along * 1.9));
    float ragged = (cloud.r - 0.5) * 0.12 + (texture(noise, vec2(turn_ * 3.0, along * 6.0)).g - 0.5) * 0.05;
    vec3 eye_1 = vec3(abs(p.x), p.yz) - EYE;
    float lamp = is_arm || is_helmet ? 0.0 : band(0.0098, 0.0080, length(eye_1.xy * vec2(0.86, 1.25))) * step(-0.010, eye_1.z);
    float round_eye = is_arm || is_helmet ? 0.0 : exp(-dot(eye_1, eye_1) * 900.0);
    vec3 shine = vec3(0.0);                                   // light of its own
    float cover = 0.0;

    if (family == 0) {
        // The Valley's own stitches, sewn with light on a skin like night.
        vec3 light = vec3(0.08, 0.72, 1.0), second = vec3(0.55, 0.16, 1.0);
        float lit_ = 0.0, kind = 0.0, runs = band(0.30, 0.0, abs(fract(along * 1.4 - seconds * 0.45) - 0.5));
        if (is_arm) {
            vec2 at = vec2((turn_ + 0.5) * 48.0, along / 0.0088), c = floor(at);
            float part = mod(c.y, 15.0);
            kind = mod(floor(c.y / 15.0), 3.0);
            lit_ = sewn(c.x, part - 2.0, kind) * stitch(at);
            cover = band(0.0, 0.09, on + 0.05 * (scatter(c) - 0.5));
            cover = step(scatter(c + 3.1), cover * 1.2) * band(-0.01, 0.0, on);
            s.alpha = 0.86 * cover;
        } else {
            vec2 at = vec2(abs(p.x), p.y - 1.6605) / 0.0042, c = floor(at);
            float front = band(-0.01, 0.02, p.z), hit = 0.0, under = c.y + floor(max(c.x - 8.0, 0.0) * 0.4);
            float mask = band(-9.5, -8.5, under) * band(4.5, 3.5, under - 0.0) * step(1.0, c.x);
            hit = max(hit, (under == -5.0 || under == -8.0) && c.x > 1.0 ? 1.0 : 0.0);
            hit = max(hit, (under == -6.0 || under == -7.0) && mod(c.x + under, 2.0) == 0.0 && c.x > 1.0 ? 1.0 : 0.0);
            if (stage < 1.5) hit *= step(c.x, 13.0), mask *= step(c.x, 14.0) * step(under, -4.0);
            vec2 l = vec2(c.x, abs(c.y - 13.0));              // a lozenge on the brow
            hit = max(hit, l.x + l.y == 4.0 || l.x + l.y == 2.0 || l.x + l.y == 0.0 ? 1.0 : 0.0);
            mask = max(mask, step(l.x + l.y, 5.0));
            if (stage > 1.5) {                                // down over lips and chin
                hit = max(hit, (c.x == 0.0 || c.x == 2.0) && c.y < -14.0 ? 1.0 : 0.0);
                mask = max(mask, step(c.x, 3.0) * step(c.y, -14.0));
            }
            if (is_helmet) hit = mask = 0.0;
            lit_ = hit * stitch(at) * front;
            mask *= front;
            if (stage > 2.5 || is_helmet) {                    // a crown of it, all round
                at = vec2((turn_ + 0.5) * 96.0, (p.y - 1.728) / 0.0052), c = floor(at);
                lit_ = max(lit_, sewn(c.x, c.y, 0.0) * stitch(at));
                mask = max(mask, step(-1.0, c.y) * step(c.y, 9.0));
            }
            s.alpha = 0.92 * mask;
        }
        s.colour = vec3(0.006, 0.014, 0.040);
        s.rough = 0.85;
        shine = mix(light, second, kind == 1.0 ? 0.8 : 0.0) * lit_ * (1.2 + 2.0 * runs) * (is_arm ? cover : 1.0);
        shine += light * (lamp * 4.5 + round_eye * 0.12);
        s.alpha = max(s.alpha, max(lit_ * (is_arm ? cover : 1.0), lamp));
    } else if (family == 1) {
        float grown = is_arm ? on + ragged : mix(0.088, 0.155, (stage - 1.0) / 2.0) + ragged * 0.8 - length((p - vec3(-0.085, 1.580, 0.0)) * vec3(1.1, 0.75, 0.8));
        if (!is_arm) grown = min(grown, length(eye_1 * vec3(0.8, 1.1, 0.4)) - 0.013);  // his eyes look out of it
        if (is_helmet) grown = 0.02 + ragged * 1.5 + 0.03 * (stage - 2.0);
        if (grown < 0.0) discard;
        float ridge = texture(noise, vec2(turn_ * 2.0, along * 0.9 + 0.1 * cloud.g)).r, fine = texture(noise, vec2(turn_ * 6.0, along * 2.6)).g;
        float deep_ = band(0.36, 0.56, ridge) * 0.7 + fine * 0.5, moss = band(0.50, 0.66, cloud.b + 0.25 * s.normal.y + 0.35 * band(0.02, 0.0, grown));
        vec3 bark = mix(vec3(0.030, 0.020, 0.012), vec3(0.16, 0.105, 0.060), deep_);
        s.colour = mix(bark, mix(vec3(0.026, 0.046, 0.010), vec3(0.105, 0.150, 0.034), fine), moss);
        s.normal = raised(s.normal, deep_ * 0.010 + moss * 0.004 * fine);
        s.rough = 0.95, s.leaf = moss * 0.3, s.corner *= 0.35 + 0.65 * deep_;
        s.alpha = band(0.0, 0.006, grown);
        cover = s.alpha;
        shine = vec3(0.35, 0.85, 0.10) * band(0.34, 0.26, ridge) * (0.25 + 0.25 * sin(seconds * 1.3 + along * 20.0)) * (1.0 - moss);  // sap
    } else if (family == 2) {
        float grown = is_arm ? on + ragged : ragged * 0.9 + mix(0.012, 0.075, (stage - 1.0) / 2.0) - min(length(eye_1 * vec3(0.7, 1.0, 0.5)) - 0.012, length(vec3(abs(p.x) - 0.05, p.y - 1.735, p.z - 0.05)) - 0.01);
        if (is_helmet) grown = 0.03 + ragged;
        if (max(grown, lamp) <= 0.0) discard;
        vec3 c = is_arm ? cells(vec2(turn_ * 8.0 + 4.0, along * 20.0) + 0.25 * cloud.rg, 8.0) : cells(vec2(turn_ * 20.0 + 10.0, along * 36.0) + 0.3 * cloud.rg, 20.0);
        float wide = 0.02 + 0.09 * band(0.35, 0.75, cloud.b + 0.12 * sin(seconds * 0.9 + along * 9.0)), crack = band(wide, wide * 0.25, c.x), heat = band(0.02, 0.11, wide) * (0.7 + 0.3 * sin(seconds * 1.7 + c.z * 6.0));
        s.colour = mix(vec3(0.010, 0.007, 0.008), vec3(0.030, 0.017, 0.016), c.z) * (0.7 + 0.6 * cloud.g);
        s.normal = raised(s.normal, band(0.0, 0.35, c.x) * (is_arm ? 0.006 : 0.003));
        s.rough = 0.72;
        s.alpha = band(0.0, 0.012, grown) * 0.97;
        shine = mix(vec3(1.0, 0.10, 0.008), vec3(1.0, 0.48, 0.07), crack * heat) * (crack * (0.25 + 2.6 * heat) + 0.06 * heat * band(0.45, 0.0, c.x)) * s.alpha;
        shine += vec3(1.0, 0.30, 0.03) * (lamp * 5.0 + round_eye * 0.15);
        s.alpha = max(s.alpha, lamp);
    } else {
        bool right = p.x < 0.0;
        float grown = is_arm ? on : mix(0.030, 0.135, (stage - 1.0) / 2.0) - length((p - vec3(-0.045, 1.665, 0.060)) * vec3(1.0, 0.8, 0.8));
        if (!is_arm && !is_helmet) grown = min(grown, -p.x - 0.004 - 0.010 * step(1.64, p.y));
        if (is_helmet) grown = -p.x;
        if (grown < 0.0) discard;
        vec2 grid = is_arm ? vec2(turn_ * 4.0 + 2.0, along * 11.0) : vec2(turn_ * 12.0 + 6.0, along * 24.0);
        grid.x += 0.5 * mod(floor(grid.y), 2.0);
        vec2 plate = fract(grid) - 0.5, cell = floor(grid);
        float seam = 0.5 - max(abs(plate.x) * (is_arm ? 0.98 : 0.97), abs(plate.y)), border = min(seam, grown * (is_arm ? 12.0 : 30.0));
        float which = scatter(cell), lit_seam = step(0.62, which);
        float bolt = band(0.075, 0.05, length(abs(plate) - vec2(0.34, 0.30)) * 1.2);
        s.colour = mix(vec3(0.055, 0.060, 0.070), vec3(0.22, 0.23, 0.25), which * which) * (0.85 + 0.3 * cloud.r);
        s.normal = raised(s.normal, band(0.0, 0.10, border) * (is_arm ? 0.005 : 0.0022) - bolt * 0.0012);
        s.rough = 0.30 + 0.25 * cloud.g, s.metal = 0.9, s.corner *= band(-0.02, 0.07, border);
        s.alpha = 1.0;
        float runs = band(0.25, 0.0, abs(fract(along * 1.6 - seconds * 0.6) - 0.5));
        shine = vec3(1.0, 0.035, 0.020) * (band(0.05, 0.02, seam) * lit_seam * (0.6 + 2.6 * runs) + band(0.10, 0.06, length(plate)) * step(0.88, which) * 3.0);
        float ring = length(eye_1.xy) * (is_arm || is_helmet ? 0.0 : float(right));   // his lens, in rings of steel
        if (ring > 0.0 && ring < 0.021 && eye_1.z > -0.02) {
            s.colour = vec3(0.10, 0.10, 0.11) * (0.5 + band(0.0022, 0.0006, abs(ring - 0.0175)) * 3.0);
            s.rough = 0.25;
            shine = vec3(1.0, 0.04, 0.02) * (band(0.0096, 0.0070, ring) * (1.2 + 3.5 * band(0.0055, 0.0, ring)) + band(0.0013, 0.0004, abs(ring - 0.0128)) * 1.5);
        }
        shine += vec3(1.0, 0.05, 0.02) * round_eye * 0.05 * float(right);
    }
    if (bought.a > 0.0) {
        float l = max(shine.r, max(shine.g, shine.b));
        shine = mix(bought.rgb, vec3(1.0), 0.15) * l;
        s.colour = bought.rgb * bright(s.colour) * 1.6 + bought.rgb * 0.02;
    }
    if (flicker > 0.0) shine *= 0.4 + 2.6 * scatter(vec2(floor(seconds * 30.0), floor(p.y * 90.0)));
    s.glow = shine * steady / max(s.alpha, 0.02);
    s.alpha = max(s.alpha, 0.02 * step(0.001, shine.r + shine.g + shine.b));
}
#endif
