// Corners that the sky hardly reaches (alpha), and the light that lit things throw on what stands beside them.
look  whole
value vec4 reach = 1.6 6.5          // metres; strength

void surface(inout Surface s) {
    s.colour = vec3(0.0);
    vec2 here = halved();
    vec3 p = solid(here);
    float far = length(p), seen_from = band(110.0, 60.0, far);
    if (seen_from <= 0.0) return;
    // Of the neighbours on each side the nearer one lies on the same face.
    vec2 t = 2.0 / vec2(textureSize(depths, 0));
    vec3 l = p - solid(here - vec2(t.x, 0)), r = solid(here + vec2(t.x, 0)) - p, d = p - solid(here - vec2(0, t.y)), u = solid(here + vec2(0, t.y)) - p;
    vec3 n = normalize(cross(dot(l, l) < dot(r, r) ? l : r, dot(d, d) < dot(u, u) ? d : u));
    vec4 q = to_clip * vec4(p, 1.0), top = to_clip * vec4(p + up.xyz * reach.x, 1.0);
    float high = min(length(top.xy / top.w - q.xy / q.w) * 0.5, 0.3), start = turn();
    vec2 size = vec2(high * t.x / t.y, high);
    float dark = 0.0, count = 0.0;
    for (int i = 0; i < 12; i++) {
        float a = (float(i) + start) / 12.0, angle = 2.4 * float(i) + 6.2832 * start;
        vec2 at = here + vec2(cos(angle), sin(angle)) * size * a * a;
        if (min(min(at.x, at.y), 1.0 - max(at.x, at.y)) < 0.0) continue;
        vec3 v = solid(at) - p;
        float near = dot(v, v) + 1e-6, rise = max(dot(v, n) * inversesqrt(near) - 0.10, 0.0) * max(1.0 - near / (reach.x * reach.x), 0.0);
        dark += rise, count += 1.0;
        if (beams.w > 0.0) s.colour += min(textureLod(behind, at, 0.0).rgb, 4.0) * rise;
    }
    s.colour *= seen_from / max(count, 1.0);
    s.alpha = exp(-dark / max(count, 1.0) * reach.y * beams.z * seen_from);
}
