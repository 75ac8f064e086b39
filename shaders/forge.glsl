// Somebody fresh from the fire: a warm body, and cracks in it that glow from deep red to white.
look  added unlit shadowless
each  vec4 light   // r: heat, 0 to a little over 1
void shape(inout Vertex v) { v.seen *= 0.998; }
void surface(inout Surface s) {
    float heat = light.r, n = texture(noise, rest.xy * 0.9 + rest.z * 0.5).r, m = texture(noise, rest.zy * 1.3 + 0.4).g;
    float c = band(0.955, 0.995, 1.0 - min(abs(n - 0.5), abs(m - 0.48)));
    vec3 hot = mix(vec3(0.6, 0.07, 0.0), vec3(1.0, 0.42, 0.06), clamp(1.6 * heat, 0.0, 1.0));
    hot = mix(hot, vec3(1.0, 0.9, 0.65), clamp(2.0 * heat - 1.0, 0.0, 1.0) * c);
    s.colour = (hot * c * (1.2 + 2.6 * heat) + vec3(1.0, 0.3, 0.05) * (0.10 + 0.5 * edge * edge) * heat) * heat;
    s.alpha = 1.0;
    s.colour *= steady;
}
