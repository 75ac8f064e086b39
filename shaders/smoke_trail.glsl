// What burns on its way down leaves smoke behind: by day one sees that before its light.
look    strip blended unlit two_sided shadowless unfogged
void surface(inout Surface s) {
    float across = 1.0 - abs(uv.y * 2.0 - 1.0), ragged = texture(noise, vec2(uv.x * 2.6 + 0.15 * seconds, uv.y * 0.5)).r;
    s.colour *= 0.6 + 0.8 * ragged;
    s.alpha *= band(0.0, 0.55, across + (ragged - 0.5) * 0.9 * uv.x);
}
