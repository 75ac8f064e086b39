// A tongue of fire: it licks upwards, white at its foot, and tears off in shreds.
look  added covers unlit upright two_sided shadowless
each  float seed
void surface(inout Surface s) {
    float x = uv.x * 2.0 - 1.0, y = 1.0 - uv.y;
    float a = texture(noise, vec2(uv.x * 0.30 + seed * 0.37, -y * 0.26 + seconds * 0.55 + seed)).r, b = texture(noise, vec2(uv.x * 0.75 - seed, -y * 0.55 + seconds * 1.05)).g;
    float n = 0.62 * a + 0.38 * b, wide = 1.0 - pow(abs(x + (a - 0.5) * 0.9 * y), 1.6) * (1.0 + 1.5 * y);
    float heat = wide * (1.25 - 1.15 * y) + (n - 0.5) * (0.9 + 1.3 * y) - 0.22;
    float lit = band(0.02, 0.30, heat) * band(1.0, 0.75, y) * band(0.0, 0.14 + 0.30 * x * x, y);    // its foot is clear
    s.colour = mix(mix(vec3(0.9, 0.06, 0.004), vec3(1.9, 0.42, 0.03), band(0.05, 0.4, heat)), vec3(2.6, 1.55, 0.45), band(0.38, 0.95, heat));
    s.alpha *= lit;
    s.colour *= steady;
}
