// A cut that flies: a hot outer edge, and the air that it drags along.
look  added covers unlit shadowless two_sided
void surface(inout Surface s) {
    float tips = sin(uv.x * 3.1415927), drag = texture(noise, vec2(uv.x * 1.6, uv.y * 0.25 - seconds * 1.2)).r;
    float hot = band(0.70, 0.93, uv.y) * band(1.0, 0.96, uv.y);
    s.colour = s.colour * (uv.y * uv.y * (0.35 + 0.9 * drag)) + mix(s.colour, vec3(bright(s.colour)), 0.5 * band(0.0, 0.15, s.colour.g / max(s.colour.r, 1e-3))) * hot * 2.2;
    s.alpha *= tips;
    s.colour *= steady;
}
