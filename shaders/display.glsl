// A lit screen in the world, with what a canvas has drawn on it: its lines, its slight curve, its warming up.
value   vec4 power = 1 240 0 0                 // how far it is on; how many lines it has
picture words
void surface(inout Surface s) {
    vec2 from = uv - 0.5, at = uv + from * dot(from, from) * 0.10;
    float on = smoothstep(0.0, 1.0, power.x), open = step(abs(at.y - 0.5), 0.5 * min(1.0, 2.0 * on + 0.01)) * step(abs(at.x - 0.5), 0.5);
    vec3 c = vec3(texture(words, at + vec2(0.0012, 0.0)).r, texture(words, at).g, texture(words, at - vec2(0.0012, 0.0)).b);
    s.colour = vec3(0.004);
    s.rough = 0.22;
    s.glow = (c * c * 2.4 + vec3(0.002, 0.008, 0.010)) * open * on * (0.84 + 0.16 * sin(6.2832 * at.y * power.y));
}
