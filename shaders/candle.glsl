// Small flames that go out as somebody comes near, and are lit again behind him.
look  added unlit upright two_sided shadowless
each  float seed
value vec4  tint = 2.6 1.1 0.28 1
value vec2  dark = 3.5 7.0                 // metres from him: out, and burning fully
void surface(inout Surface s) {
    vec2 p = vec2(uv.x * 2.0 - 1.0, 1.0 - uv.y);
    float gust = texture(noise, vec2(seed * 0.37, seconds * 0.35 + seed)).r - 0.5, lit = followed.w > 0.0 ? band(dark.x, dark.y, distance(home.xz, eye.xz + followed.xz) + 2.0 * gust) : 1.0;
    float high = p.y / max(lit * (0.80 + 0.5 * gust), 0.02), wide = 0.42 * sin(3.1416 * pow(clamp(high, 0.0, 1.0), 0.65)), off = abs(p.x - gust * 0.9 * p.y);
    float body = band(wide, wide * 0.35, off) * step(high, 1.0), halo = band(1.0, 0.0, length(vec2(p.x, p.y * 1.3 - 0.5))) * 0.10;
    s.colour = tint.rgb * steady;
    s.alpha = (body + halo) * lit;
}
