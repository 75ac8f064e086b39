// Grass and flowers: they have the ground's colour at their roots and far off, and bow as gusts go over them.
look    two_sided shadowless
value   vec4 fade = 18 29 0 0                 // metres over which they sink into the ground
shared  vec4 season                           // snow, autumn, spring, summer
each    vec3 soil                             // the ground's colour where they stand

void shape(inout Vertex v) {
    const vec2 WIND = vec2(-0.84, -0.54);
    vec2 at = v.seen.xz + eye.xz;
    float along = dot(at, WIND), across = dot(at, vec2(-WIND.y, WIND.x)), near_by = band(fade.y, fade.x, length(v.seen));
    // Gusts are wide, and travel with the wind.
    float gust = band(0.30, 0.80, textureLod(noise, vec2(along * 0.016 - seconds * 0.09, across * 0.006), 0.0).g);
    float bow = v.uv.y * v.rest.y * (0.10 + 0.50 * gust + 0.05 * sin(seconds * 5.0 - along * 2.0 + across * 3.0));
    v.seen.xz += WIND * bow;
    v.seen.y -= bow * bow + (1.0 - near_by) * 0.5 + season.x * 0.16;        // snow lies round them
    v.seen.y -= v.rest.y * band(1.3, 0.6, length(v.seen));              // no blade stands before the lens
    v.normal = normalize(v.normal) + vec3(WIND.x, 0.0, WIND.y) * (0.35 * gust * v.uv.y);
    v.rest = vec3(near_by, gust, 0.0);                    // for `surface`
}

void surface(inout Surface s) {
    float grown = uv.y * rest.x;
    s.colour = mix(soil, s.colour * (1.12 + 0.45 * rest.y), grown);   // bowed blades show their paler side
    if (s.normal.y < 0.0) s.normal = -s.normal;
    s.corner = mix(1.0, 0.85 + 0.15 * uv.y, rest.x);
    // A low sun shines through the blades, whichever way they turn.
    s.leaf = 0.5 * grown / max(0.3 - dot(s.normal, sun_way.xyz), 0.1);
    s.rough = 0.85;
    s.colour = mix(s.colour, bright(s.colour) * vec3(1.60, 1.05, 0.40), season.y * (0.25 + 0.35 * grown));
    s.colour = mix(s.colour, vec3(0.62, 0.68, 0.78), season.x * (0.95 - 0.45 * grown));
}
