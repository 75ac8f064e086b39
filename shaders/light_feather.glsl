// A wing's feathers, woven of light: a shaft, barbs in cross-stitch, and a shine that runs out to the tips.
look  blended unlit shadowless two_sided
value vec4  bought = 0 0 0 0           // a colour in place of its own; a: 1 with one
value float flicker = 0

void shape(inout Vertex v) {
    v.seen += normalize(v.normal) * (0.035 * v.uv.y * v.uv.y * sin(seconds * 3.1 + v.rest.x * 5.0 + home.x + home.z));
}

void surface(inout Surface s) {
    float x = uv.x * 2.0 - 1.0, y = uv.y, rib = abs(x);
    float vane = pow(sin(min(0.06 + y * 0.98, 1.0) * 3.1415927), 0.55) * (x > 0.0 ? 0.95 : 0.75), inside = vane - rib;
    if (flicker > 0.0 && scatter(vec2(floor(y * 30.0), floor(seconds * 24.0))) < 0.45 * flicker) discard;
    vec2 p = vec2(rib * 9.0, (y * 26.0 - rib * 5.0)), c = abs(fract(p) - 0.5);
    float thread = band(0.26, 0.10, abs(c.x - c.y)) * step(rib, vane);
    float shaft = band(0.07, 0.02, rib) * band(1.0, 0.93, y), rim = band(0.10, 0.02, abs(inside)), runs = band(0.30, 0.0, abs(fract(y * 0.8 - seconds * 0.38 + rest.x * 0.25) - 0.5));
    vec3 light = mix(vec3(0.05, 0.55, 1.0), vec3(0.42, 0.14, 1.0), band(0.35, 1.0, y) * 0.75);
    if (bought.a > 0.0) light = mix(bought.rgb, vec3(1.0), 0.1 * (1.0 - y));
    float strong = thread * 0.55 + shaft * 1.2 + rim * 0.9;
    s.alpha *= band(-0.03, 0.03, inside) * clamp(0.26 + strong * 0.75 + 0.2 * runs, 0.0, 0.95);
    s.colour = (light * (0.16 + strong * (1.0 + 1.7 * runs)) + vec3(0.5) * shaft * runs) * steady;
}
