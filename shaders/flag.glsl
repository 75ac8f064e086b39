// A flag beside its pole: uv.x grows from the pole on, and with it what the wind does.
look    two_sided
value   vec4 tint = 0.85 0.85 0.82 1       // the holders' colour; the emblem's dark lines stay dark
picture color

void shape(inout Vertex v) {
    float loose = v.uv.x, wave = seconds * 3.0 - v.uv.x * 5.0 + v.uv.y * 1.3;
    vec3 across = normalize(v.normal), along = cross(vec3(0.0, 1.0, 0.0), across);
    v.seen += across * sin(wave) * 0.18 * loose;
    v.seen.y += sin(seconds * 2.2 - v.uv.x * 3.0) * 0.05 * loose;
    v.normal = normalize(across - along * cos(wave) * 0.38 * loose);
}

void surface(inout Surface s) {
    s.colour *= tint.rgb * texture(color, uv).rgb;
    s.rough = 0.95, s.leaf = 0.3;
}
