// What the glitch has turned into blocks. Some of them lose their colour for a moment, and all of it jumps now and then.
look
value   float cell = 0.45                  // metres of a block's side

void shape(inout Vertex v) {
    float beat = floor(seconds * 9.0);
    float jump = scatter(home.xz + beat);
    v.seen.x += (jump > 0.965 ? (jump - 0.982) * 22.0 : 0.0) * step(0.5, scatter(vec2(floor(v.rest.y / cell * 0.25), beat)));
}

void surface(inout Surface s) {
    vec3 block = floor((rest - rest_normal * 0.1 * cell) / cell + vec3(0.5, 0.0, 0.5));
    float one = scatter(block.xz * 1.7 + block.y * 3.1 + home.xz), beat = floor(seconds * (2.0 + 5.0 * one));
    vec3 neon = mod(block.x + block.y + block.z, 2.0) < 0.5 ? vec3(0.05, 0.75, 1.0) : vec3(0.95, 0.08, 0.75);
    vec2 rim = abs(uv - 0.5) * 2.0;
    float line = band(0.86, 0.97, max(rim.x, rim.y));
    s.colour *= mix(1.0, 0.55, line);
    s.glow = neon * (step(0.94, scatter(vec2(one, beat))) * 1.6 + line * band(0.80, 1.0, one) * 1.2);
    s.rough = 0.6;
}
