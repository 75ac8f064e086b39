// A pane of broken picture that leads elsewhere: what one sees in it has slipped into bands, and its rim falls into pixels.
look    blended unlit shadowless two_sided upright
value   vec4 one = 1.0 0.10 0.75 1.5
value   vec4 two = 0.15 0.85 1.0 1.2
void surface(inout Surface s) {
    float beat = floor(seconds * 7.0), strip = floor(uv.y * 23.0 + 2.0 * scatter(vec2(beat, 3.0))), slip = (scatter(vec2(strip, floor(beat * 0.5))) - 0.5);
    float x = uv.x + slip * slip * slip * 1.6, run = seconds * 0.35;
    // The other land behind it: a horizon, and towers before it whose windows are lit.
    float tower = floor(x * 9.0 + 40.0), roof = 0.30 + 0.42 * scatter(vec2(tower, 9.0)), y = 1.0 - uv.y;
    vec2 window = vec2(x * 36.0, y * 46.0);
    float lit = step(0.66, scatter(floor(window) + floor(run * scatter(floor(window).yx)))) * step(0.25, fract(window.x)) * step(0.3, fract(window.y));
    vec3 sky = mix(one.rgb * 0.35, two.rgb * 0.04, band(0.1, 0.95, y)), city = mix(one.rgb, two.rgb, scatter(vec2(tower, 1.0))) * lit * 0.7 + 0.006;
    vec3 c = mix(sky, city, step(y, roof));
    // Scan lines, dead cells, and bands that shine.
    vec2 cell = floor(uv * vec2(11.0, 17.0));
    float dead = step(0.93, scatter(cell + beat * 0.013)), shine = step(0.90, scatter(vec2(strip, beat)));
    c = mix(c, mix(one.rgb, two.rgb, scatter(cell.yx)) * 1.3, dead) * (0.75 + 0.25 * sin(uv.y * 420.0 - seconds * 9.0)) + mix(one.rgb, two.rgb, uv.x) * shine * 0.55;
    vec2 e = min(uv, 1.0 - uv) * vec2(11.0, 17.0);
    float rim = min(e.x, e.y), gone = step(rim, 1.9 * scatter(cell + floor(seconds * 2.5) * 0.37));
    s.colour = (c * 1.25 + mix(one.rgb * one.a, two.rgb * two.a, scatter(cell)) * 0.9 * band(1.7, 0.6, rim)) * steady;
    s.alpha = (1.0 - gone) * 0.96 * band(3.0, 7.0, length(seen));       // who stands before it sees past it
}
