// A floor on which something is about to strike. Dark and bright stripes show on every ground, and to whoever sees no colours; what is
// filled grows until it strikes. Where all of the room is struck but a circle, that one is calm, and arrows lead into it. uv: metres
// from the middle.
look    blended unlit shadowless two_sided unfogged
value   vec4 tint = 1.0 0.30 0.06 1
each    vec4 form                              // radius; 0 a circle, 1 a strip, 2 all but a circle; how near the blow is, 0 to 1; half a strip's length
float line(float at, float wide, float x, float fine) { return band(wide + fine, wide, abs(x - at)); }
void surface(inout Surface s) {
    float fine = length(fwidth(uv)) * 0.7, far = length(uv), late = form.z, beat = 0.5 + 0.5 * sin(seconds * (5.0 + 9.0 * late));
    float within = form.y > 1.5 ? far - form.x : form.y > 0.5 ? min(form.x - abs(uv.x), form.w - abs(uv.y)) : form.x - far;  // metres from the edge
    float stripe = abs(fract((uv.x + uv.y) * 0.55 - seconds * 0.25) - 0.5), soft = 0.04 + fine * 0.55;
    float bright_one = band(0.25 + soft, 0.25 - soft, stripe) * band(0.9, 0.3, fine);
    float depth = form.y > 1.5 ? 26.0 : form.x, front = depth * (1.0 - late);               // how deep it still has to fill
    float full = form.y > 1.5 ? band(front - 0.2, front + 0.2, within) : band(front - 0.1, front + 0.1, within);
    vec3 hot = tint.rgb, black = vec3(0.004, 0.003, 0.006);
    float there = band(-fine, fine, within);
    s.colour = mix(black, hot, mix(0.06 + 0.80 * bright_one, 0.30 + 0.85 * bright_one, full));
    s.alpha = there * mix(0.74 + 0.08 * bright_one, 0.86 + 0.10 * beat * late, full);
    float by_rim = band(2.2, 0.7, within);                                                  // stripes stand along its edge; farther in the ground is seen
    s.colour = mix(hot * 0.4, s.colour, by_rim), s.alpha *= mix(0.18 + 0.24 * full, 1.0, by_rim);
    float rim = line(0.14, 0.09, within, fine), shade = line(0.0, 0.30, within, fine);
    s.colour = mix(s.colour, black, shade), s.alpha = max(s.alpha, 0.85 * shade);
    s.colour = mix(s.colour, (mix(hot, vec3(1.0), 0.6) * 1.9), rim), s.alpha = max(s.alpha, rim);
    if (form.y < 1.5) return;
    float wave = line(front, 0.12, within, fine) * there * step(0.3, within);               // what closes in
    s.colour = mix(s.colour, vec3(1.3), wave), s.alpha = max(s.alpha, 0.8 * wave);
    vec3 calm = vec3(0.10, 0.85, 0.30);
    float turn = atan(uv.y, uv.x) * 2.546479, aside = abs(fract(turn) - 0.5) / 2.546479 * far;  // sixteen arrows
    float arrow = band(0.28 + fine, 0.28, abs(fract((within - aside + seconds * 1.3) / 1.4) - 0.5) * 1.4) * band(0.62 + fine, 0.62, aside) * band(0.5, 0.6, within) * band(3.4, 3.0, within);
    s.colour = mix(s.colour, calm + 0.12, arrow), s.alpha = max(s.alpha, 0.95 * arrow);
    float inner = 1.0 - there, halo = line(-0.45, 0.12, within, fine);
    s.colour = mix(s.colour, calm * (0.6 + 0.6 * halo), inner * (1.0 - shade)), s.alpha = mix(s.alpha, 0.20 + 0.75 * halo, inner * (1.0 - shade));
}
