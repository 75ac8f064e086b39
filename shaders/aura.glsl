// A bought aura's ring of light round its wearer's feet. The first four breathe, with six brighter arcs that run round; the others are a
// wreath of bedstraw, rings on still water, and a line of current without an end.
look  added unlit shadowless two_sided covers
each  float kind       // 1 to 7
each  float strength

void shape(inout Vertex v) { v.seen *= 1.0 - 0.30 / max(length(v.seen), 1.5); }    // a little nearer to the eye: grass is lit as well
float turning(float a, float n) { return abs(fract(a / 6.2831853 * n) - 0.5) * 2.0; }     // 1 on a spoke, 0 between two

void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float d = length(p), a = atan(p.y, p.x), t = seconds;
    if (d > 1.0) discard;
    vec3 light = vec3(0.0);
    if (kind < 4.5) {
        float ring = band(0.62, 0.80, d) * band(1.0, 0.80, d), inner = (1.0 - d) * (1.0 - d) * 0.35, run = 0.6 + 0.4 * sin(6.0 * a - 2.0 * t);
        float part = a / 6.2831853, lick = 0.5 * (texture(noise, vec2(part * 5.0, d * 0.9 - t * 0.20)).r + texture(noise, vec2(part * 11.0 + 0.3, d * 1.6 - t * 0.31)).g), fine;
        if (kind < 1.5) fine = 0.35 + 1.5 * band(0.36, 0.62, lick);                       // flames
        else if (kind < 2.5) {                                                            // needles of frost
            float cell = floor(part * 60.0), reach_ = 0.10 + 0.16 * scatter(vec2(cell, 3.0));
            fine = 0.55 + 1.6 * band(0.22, 0.04, abs(fract(part * 60.0) - 0.5)) * band(reach_, reach_ * 0.6, abs(d - 0.80));
        } else if (kind < 3.5) fine = 0.45 + 1.1 * step(0.4, scatter(floor(vec2(part * 60.0, d * 14.0)) + floor(t * 3.0) * 0.17));  // cells of a screen
        else fine = 0.30 + 1.5 * band(0.34, 0.66, lick);                                  // smoke
        light = s.colour * (0.9 * ring * run * fine * 1.5 + inner) * (0.85 + 0.15 * sin(3.0 * t));
    } else if (kind < 5.5) {
        float round_ = a + t * 0.12, wave = 0.80 + 0.035 * sin(round_ * 9.0), far = abs(d - wave);
        float stem = band(0.022, 0.006, far), leaf = band(0.10, 0.02, far - 0.030 * turning(round_, 36.0)) * 0.5;
        vec2 flower = vec2((fract(round_ / 6.2831853 * 18.0) - 0.5) * 0.28, d - 0.80 - 0.045 * sin(floor(round_ / 6.2831853 * 18.0) * 2.4));
        float r = length(flower), petals = band(0.062, 0.040, r + 0.016 * cos(atan(flower.y, flower.x) * 4.0 + t));
        light = s.colour * (leaf * vec3(0.30, 0.75, 0.18) + stem) * 0.7 + mix(s.colour, vec3(1.0, 0.95, 0.75), band(0.03, 0.0, r)) * petals * (1.1 + 0.4 * sin(t * 1.6 + floor(round_ * 2.8648) * 1.9));
        light += s.colour * band(0.95, 0.2, d) * 0.07;
    } else if (kind < 6.5) {
        float ripples = 0.0;
        for (float i = 0.0; i < 3.0; i++) {
            float grown = fract(t * 0.22 + i / 3.0), bent = d + 0.018 * sin(a * 5.0 + t + i * 2.0);
            ripples += band(0.055, 0.0, abs(bent - 0.18 - 0.78 * grown)) * (1.0 - grown) * band(0.0, 0.2, grown);
        }
        vec2 q = p * 0.55;
        float sheen = abs(texture(noise, q + t * 0.021).r - texture(noise, q * 1.13 - t * 0.017).g);
        light = s.colour * (ripples * 1.5 + band(0.075, 0.0, sheen) * 0.55 * band(1.0, 0.6, d) + band(0.05, 0.0, abs(d - 0.90)) * 0.6) + vec3(0.5) * ripples * ripples;
    } else {
        float n = 12.0, part = fract(a / 6.2831853 * n) - 0.5, cell = floor(a / 6.2831853 * n);
        float step_ = mod(cell, 2.0) * 0.13, line_ = band(0.020, 0.006, abs(d - 0.74 - step_));
        float up_ = band(0.018, 0.006, (0.5 - abs(part)) * d * 0.52) * step(0.74, d) * step(d, 0.87);
        float node = band(0.050, 0.030, length(vec2(part * d * 0.52, d - 0.74 - step_)));
        float runs = band(0.16, 0.0, abs(fract(a / 6.2831853 * 2.0 - t * 0.35) - 0.5));
        vec3 second = vec3(0.45, 0.14, 1.0);
        light = mix(s.colour, second, mod(cell, 2.0)) * (max(line_, up_) * (0.5 + 2.2 * runs) + node * 1.1) + s.colour * band(0.012, 0.004, abs(d - 0.96)) * 0.7;
    }
    s.colour = light * strength * steady;
}
