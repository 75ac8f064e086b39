// Smoke that stands over a fire and is seen from the next valley: it rises in billows, leans with the wind and thins out above. What
// burns under it colours it, and lights its foot. Copies of one square, 0.4 times as wide as high.
look    blended unlit upright unfogged shadowless
value   vec4 tint = 1 0.5 0.2 1       // its fire's light; a: how much of its colour the smoke has by day
each    float risen                   // how high it has come, 0 to 1
each    float seed

void surface(inout Surface s) {
    vec2 from = home.xz - eye.xz;
    float far = length(from), high = rest.y + 0.5;
    vec2 across = vec2(-from.y, from.x) / max(far, 0.1);
    float x = rest.x * 0.4, lean = 0.30 * dot(across, vec2(0.91, 0.41)) * pow(high, 1.6), wide = 0.018 + 0.088 * pow(high, 0.75);
    x -= lean * 0.5 + 0.010 * sin(high * 11.0 - seconds * 0.23 + seed) * min(high * 4.0, 1.0);
    float a = x / wide;
    if (abs(a) > 1.5 || high > risen) discard;
    float rise = seconds * 0.021;
    vec2 at = vec2(x, high) * vec2(2.6, 1.7) + vec2(seed, -rise);
    float large = texture(noise, at).r, small = texture(noise, at * 2.7 - vec2(0.0, rise)).g, lit = texture(noise, at * 2.7 - vec2(0.0, rise) + 0.03 * vec2(dot(across, sun_way.xz), 0.8)).g;
    float thick = 1.0 - a * a + (large - 0.5) * 1.5 + (small - 0.5) * 0.9;
    s.alpha *= band(0.05, 0.75, thick) * band(0.0, 0.03, high) * band(1.0, 0.45, high) * band(risen, risen - 0.15, high) * band(8.0, 40.0, far) * 0.92;
    float side = clamp(0.5 + 0.45 * a * dot(across, sun_way.xz) + 1.6 * (small - lit), 0.0, 1.0);  // its billows are round
    vec3 body = mix(vec3(0.085, 0.080, 0.088), 0.03 + 0.30 * tint.rgb, tint.a * (0.55 + 0.45 * side));
    s.colour = body * (mix(ground_light.rgb, sky_rim.rgb, 0.35 + 0.4 * side) + sun_light.rgb * (0.05 + 0.42 * side * side));
    s.colour += tint.rgb * steady * (0.9 * exp(-high * 14.0) + sun_way.w * (0.03 + 0.20 * exp(-high * 3.0))) * (0.4 + 1.1 * small);
}
