// What most things wear: painted vertices, and the pictures that their material has.
value vec4 tint = 1 1 1 1
value vec4 matter = 0.85 0 0.5 0       // roughness, metal; alpha under which nothing is drawn; light through it
value vec3 glow = 0 0 0                // light of its own; above 1 it blooms
value vec4 edges = 0 0 0 0             // light along the edges
value vec4 spread = 0 0 1 1            // of the pictures: shift, scale. With w = 0 they lie on the world itself, z metres each
each  float open                       // 1: it stands in the open, and winter's snow lies on it; so do trees, whatever their turn
shared vec4 season                     // snow, autumn, spring, summer
picture color
picture matter_map                     // red corners, green roughness, blue metal
picture bumps
picture light
picture corners

#if HAS_color || HAS_matter_map || HAS_bumps
// From three sides at once, for what has no picture coordinates.
vec4 all_round(sampler2D picture, vec3 p, vec3 n) {
    vec3 w = abs(n) * abs(n);
    w = w * w / (w.x * w.x + w.y * w.y + w.z * w.z);
    return texture(picture, p.zy) * w.x + texture(picture, p.xz) * w.y + texture(picture, p.xy) * w.z;
}
#endif

void surface(inout Surface s) {
    bool round = spread.w == 0.0;
    vec2 at = uv * spread.zw + spread.xy;
    s.colour *= tint.rgb;
    s.alpha *= tint.a;
    s.rough = matter.x, s.metal = matter.y, s.leaf = matter.w, s.rim = edges.x;
#if HAS_color
    vec4 c = round ? all_round(color, place / spread.z, s.normal) : texture(color, at);
    s.colour *= c.rgb;
    s.alpha *= c.a;
#endif
#ifdef CUT
    s.alpha = s.alpha - matter.z + 0.5;
#endif
#ifndef DEPTH
#if HAS_matter_map
    vec3 m = round ? all_round(matter_map, place / spread.z, s.normal).rgb : texture(matter_map, at).rgb;
    s.rough *= m.g, s.metal *= m.b;
#endif
#if HAS_corners
    s.corner *= texture(corners, at).r;
#endif
#if HAS_bumps
    if (round) s.normal = normalize(s.normal + (all_round(bumps, place / spread.z, s.normal).xyz * 2.0 - 1.0) * 0.5);
    else s.normal = bumped(s.normal, texture(bumps, at).rgb, at, 1.0);
#endif
#ifndef SKINNED
    if (open * season.x > 0.0) {
        float lies = min(open, 1.0) * season.x * band(0.35, 0.62, s.normal.y) * band(0.3, 0.6, s.corner) * (0.80 + 0.20 * band(0.35, 0.55, textureLod(noise, place.xz * 0.11, 0.0).r));
        s.colour = mix(s.colour, vec3(0.60, 0.66, 0.76), lies * 0.95), s.rough = mix(s.rough, 0.9, lies), s.metal *= 1.0 - lies;
    }
#endif
    s.glow = glow;
#if HAS_light
    s.glow *= texture(light, at).rgb;
#endif
#endif
}
