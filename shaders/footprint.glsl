// Where unseen dancers tread, the ground lights up and pales again. uv from the heel (0) to the toes (1).
look  added unlit shadowless
each  float place                          // along the ring, 0 to 1
each  float left                           // 1: of a left foot
value vec4  tint = 0.25 1.0 0.55 1.6
value vec4  dance = 0.021 3 0 0            // rounds a second; how many dance
void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    p.x *= left > 0.5 ? -1.0 : 1.0;
    float ball = length((p - vec2(0.05, 0.30)) / vec2(0.62, 0.50)), heel = length((p - vec2(-0.05, -0.62)) / vec2(0.42, 0.30)), arch = length((p - vec2(0.22, -0.15)) / vec2(0.26, 0.50));
    float sole = band(1.0, 0.72, min(ball, min(heel, arch))), toes = 0.0;
    for (float i = 0.0; i < 5.0; i++) toes = max(toes, band(1.0, 0.5, length((p - vec2(-0.42 + 0.23 * i, 0.92 - 0.05 * i * i * 0.45)) / vec2(0.12, 0.10))));
    float since = fract(seconds * dance.x - place) * dance.y;
    since = fract(since) / dance.y / dance.x;                 // seconds since the last one stood here
    s.colour = tint.rgb * tint.a * steady;
    s.alpha = max(sole, toes) * (band(0.0, 0.15, since) * exp(-since * 0.55) + 0.02);
}
