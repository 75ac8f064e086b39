// Trees and grass: the wind moves them, the sun shines through.
look    two_sided
value   vec4 tint = 1 1 1 1
value   vec4 matter = 0.9 0 0.4 0          // roughness, metal, alpha under which nothing is drawn
value   float through = 0.35               // how much light comes through from behind
value   vec4 wind = 0.10 7 0 0             // metres it moves at full height, full height
value   float lift = 0                     // 1: lit like the ground it stands on
picture color

void shape(inout Vertex v) {
    float high = clamp(v.rest.y / wind.y, 0.0, 1.2);
    vec2 at = v.seen.xz + eye.xz;
    vec2 gust = textureLod(noise, at * 0.004 + seconds * vec2(0.011, 0.007), 0.0).rg - 0.35;
    v.seen.xz += (gust * 2.0 + 0.35 * sin(seconds * 2.1 + at.yx * 1.7)) * wind.x * high * high;
    v.normal = mix(normalize(v.normal), vec3(0.0, 1.0, 0.0), lift);
}

void surface(inout Surface s) {
    s.colour *= tint.rgb;
#if HAS_color
    vec4 c = texture(color, uv);
    s.colour *= c.rgb;
    s.alpha = c.a - matter.z + 0.5;
#endif
    if (s.normal.y < 0.0) s.normal = mix(s.normal, -s.normal, lift);
    s.rough = matter.x, s.leaf = through;
}
