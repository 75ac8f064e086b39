// A maker's mark in light: as a hologram with its lines, or as a seal laid into a floor, from whose middle a ring goes out.
look    added unlit shadowless two_sided
each    float seed
each    float laid                       // 1: in a floor
value   vec4 tint = 0.45 0.75 1.0 1.2
picture logo                             // how far each point is from its outline
void surface(inout Surface s) {
    vec2 from = uv - 0.5, at = uv;
    float beat = floor(seconds * 9.0 + seed * 7.0), torn = step(0.955, scatter(vec2(beat, seed))) * (1.0 - laid);
    at.x += torn * (scatter(vec2(floor(uv.y * 11.0), beat)) - 0.5) * 0.16;
    float lines = mix(0.62 + 0.38 * sin(uv.y * 150.0 - seconds * 5.0), 1.0, laid * band(0.0, 0.5, fwidth(uv.y) * 30.0) + laid);
    float wave = laid * band(0.05, 0.0, abs(length(from) * 1.6 - fract(seconds * 0.16)));
    float far = texture(logo, at).r, soft = clamp(fwidth(uv.y) * 48.0, 0.03, 0.5), mark = band(0.5 - soft, 0.5 + soft, far);
    s.colour = tint.rgb * tint.a * (mark * clamp(lines, 0.0, 1.0) * (0.85 + 0.9 * wave) + wave * 0.05 * step(length(from), 0.49));
}
