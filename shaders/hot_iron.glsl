// Iron in the fire: hottest where it is struck, from dull red to yellow, and brighter for a moment under the hammer.
look  blended unlit shadowless
value float heat = 0        // 0 cold, 1 as hot as it gets
value float flash = 0
value vec3  struck = 0 0 0  // the place in the world
value float span = 0.42     // metres from there to where it is cooler
void shape(inout Vertex v) { v.seen *= 0.998; }
void surface(inout Surface s) {
    float near = band(span, 0.0, distance(place, struck)), grain = texture(noise, rest.xz * 3.0 + rest.y).r;
    float h = clamp(heat * (0.45 + 0.65 * near) + 0.25 * flash * near + 0.12 * (grain - 0.5) * heat, 0.0, 1.2);
    vec3 hot = mix(vec3(0.55, 0.03, 0.0), vec3(1.0, 0.28, 0.03), band(0.2, 0.7, h));
    hot = mix(hot, vec3(1.0, 0.72, 0.32), band(0.7, 1.15, h));
    s.colour = hot * (0.35 + 1.5 * h * h + 2.2 * flash * near) * (0.85 + 0.3 * edge);
    s.alpha = band(0.02, 0.45, h);
}
