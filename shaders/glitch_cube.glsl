// Cubes of light that drift over the abyss by themselves: each is a copy of one box.
look    shadowless
each    float phase
void shape(inout Vertex v) {
    vec3 middle = home - eye.xyz, p = v.seen - middle;
    float turned = seconds * 0.2 + phase;
    mat2 way = mat2(cos(turned), -sin(turned), sin(turned), cos(turned));
    p.xz = way * p.xz, v.normal.xz = way * v.normal.xz;
    v.seen = middle + p + vec3(0.0, 1.5 * sin(seconds * 0.5 + phase), 0.0);
}
void surface(inout Surface s) {
#ifndef DEPTH
    vec3 light = s.colour, d = 0.5 - abs(rest);
    float mid = max(min(d.x, d.y), min(max(d.x, d.y), d.z)), on = step(0.12, scatter(vec2(phase, floor(seconds * 5.0 + phase))));
    s.colour = vec3(0.012, 0.013, 0.018);
    s.rough = 0.12;
    s.glow = light * (0.10 + 1.0 * band(0.10, 0.03, mid)) * (0.25 + 0.75 * on);
#endif
}
