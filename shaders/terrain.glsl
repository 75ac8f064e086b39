// The land: meadow, trodden earth, forest floor and rock, mixed by what the ground knows of each spot. Colours of the vertices say
// how much it belongs to marsh, frost and wood, and how little to the blight; uv holds metres to the next road, roughly, and shade.
look    shadowless
value   vec4 water = -1.3 26 0 0              // its height; how far the village's square reaches
value   vec4 road_end[8]                      // roads lead there from the village
value   vec4 march_way[5]                     // points of the road to the Marches
value   vec3 grass_tint = 0.52 0.64 0.46
shared  vec4 season                          // snow, autumn, spring, summer
picture grass_d
picture grass_n
picture dirt_d
picture dirt_n
picture wood_d
picture rock_d
picture rock_n

float to_line(vec2 p, vec2 a, vec2 b) {
    vec2 way = b - a;
    return length(p - a - way * clamp(dot(p - a, way) / dot(way, way), 0.0, 1.0));
}

// Rounded stones strewn about, one in each square: a number for each, how much of it is here, and which way its middle is.
vec4 pebbles(vec2 p) {
    vec2 home = floor(p), inside = fract(p);
    vec4 best = vec4(0.0);
    for (int i = 0; i < 9; i++) {
        vec2 c = vec2(i % 3 - 1, i / 3 - 1), k = home + c, d = c + 0.2 + 0.6 * vec2(scatter(k), scatter(k + 57.0)) - inside;
        float number = scatter(k + 113.0), size = 0.16 + 0.42 * number * number, turn = number * 40.0;
        vec2 along = vec2(cos(turn), sin(turn));
        float body = 1.0 - length(vec2(dot(d, along), 1.5 * (d.x * along.y - d.y * along.x))) / size;
        if (body > best.y) best = vec4(fract(number * 17.0), body, d / size);
    }
    return best;
}

void surface(inout Surface s) {
#ifndef DEPTH
    vec4 land = paint;
    float far = length(seen), near_by = band(90.0, 25.0, far);
    vec2 at = place.xz / 4.5;
    vec4 fine = texture(noise, place.xz * 0.09), wide = texture(noise, place.zx * 0.017), vast = texture(noise, place.xz * 0.0031);
    float steep = 1.0 - s.normal.y;
    vec2 p_dirt = place.xz / 5.5;

    // Meadow: the same grass never looks the same for long.
    vec3 grass = mix(texture(grass_d, at).rgb, vec3(0.26, 0.34, 0.09), 1.0 - 0.75 * band(260.0, 60.0, far));
    float ripe = band(0.30, 0.75, wide.b * 0.5 + vast.r * 0.6);
    grass = mix(grass * grass_tint, vec3(dot(grass, vec3(0.3, 0.6, 0.1))) * vec3(0.74, 0.64, 0.26), ripe * 0.55);
    grass = mix(grass, grass * vec3(0.68, 0.78, 0.68), band(0.55, 0.30, vast.b * 0.6 + wide.a * 0.4));        // deeper where it is moist
    grass *= 0.28 + 0.50 * mix(wide.g, vast.g, 0.5);
    vec3 colour = grass;
    vec2 bump = (texture(grass_n, at).xy * 2.0 - 1.0) * 0.8;
    float height = bright(grass) * 3.0;

    if (land.b > 0.01) {                                       // under trees
        vec3 floor_colour = texture(wood_d, at * 0.9).rgb * vec3(0.42, 0.42, 0.34);
        colour = mix(colour, floor_colour, band(0.25, 0.75, land.b + (fine.r - 0.5) * 0.5));
    }
    // Trodden earth comes through where feet go: roads and the village square.
    float square = length(place.xz) - water.y + 7.0, road = min(uv.x, square);
    if (road < 6.0) {
        vec2 p = place.xz;
        road = p.x > 320.0 ? uv.x : square;                     // the Marches' roads are wide enough for their vertices
        for (int i = 0; i < 8; i++) road = min(road, to_line(p, vec2(0.0), road_end[i].xy));
        for (int i = 0; i < 4; i++) road = min(road, to_line(p, march_way[i].xy, march_way[i + 1].xy));
    }
    float worn = band(2.5, 1.1, road + (fine.g - 0.5) * 1.5 + (wide.r - 0.5) * 1.4 + (height - 0.5) * 0.8);
    if (worn > 0.004) {
        vec3 dirt = texture(dirt_d, p_dirt).rgb * vec3(0.38, 0.33, 0.27) * (0.50 + 0.5 * wide.g + 0.5 * fine.b);
        // Feet press it darker and smoother; rain stays in the hollows.
        float trodden = band(0.48, 0.62, wide.b * 0.55 + vast.g * 0.2 + fine.r * 0.3);
        dirt = mix(dirt, dirt * vec3(0.62, 0.58, 0.56), trodden * 0.7);
        // Where fewer walk, green comes back between the stones.
        float green = band(0.56, 0.72, fine.a * 0.5 + wide.b * 0.5) * band(-3.0, 0.5, road) * 0.8;
        dirt = mix(dirt, grass * 1.1, green);
        colour = mix(colour, dirt, worn);
        bump = mix(bump, (texture(dirt_n, p_dirt).xy * 2.0 - 1.0), worn);
    }
    // Rock where nothing holds on: layers, broken by cracks.
    float bare = band(0.20, 0.36, steep + (wide.a - 0.5) * 0.22 + band(34.0, 70.0, place.y) * 0.10);
    if (bare > 0.004) {
        vec3 w = abs(s.normal);
        vec2 side = w.x > w.z ? place.zy : place.xy;
        float layer = place.y * 0.16 + (wide.r + vast.g) * 2.2, crack = bright(texture(rock_d, side / 34.0).rgb);
        vec3 rock = mix(vec3(0.17, 0.165, 0.165), vec3(0.30, 0.265, 0.22), 0.5 + 0.5 * sin(layer) * sin(layer * 0.37 + 1.0));
        rock *= 0.45 + 1.1 * crack;
        if (near_by > 0.0) rock *= mix(1.0, 0.4 + 1.2 * bright(texture(rock_d, side / 7.0).rgb), near_by);
        rock = mix(rock, vec3(0.10, 0.13, 0.04), band(0.5, 0.75, vast.a * 0.6 + wide.b * 0.5) * band(0.62, 0.35, steep) * 0.8);   // moss on ledges
        colour = mix(colour, rock, bare);
        bump *= 1.0 - bare;
        vec2 r = texture(rock_n, side / 34.0).xy * 2.0 - 1.0;
        s.normal = normalize(s.normal + (w.x > w.z ? vec3(0.0, r.y, r.x) : vec3(r.x, r.y, 0.0)) * bare * 0.6);
    }
    // Shore: turf breaks off over sand and gravel. Water takes the red out of what lies under it; the sun draws its net there.
    float shore = place.y - water.x;
    if (shore < 1.4) {
        float sand = band(0.75, 0.30, shore + (fine.b - 0.5) * 0.8 + (wide.r - 0.5) * 0.5), deep = max(-shore, 0.0);
        vec3 bed = mix(vec3(0.235, 0.185, 0.120), vec3(0.135, 0.115, 0.080), band(0.3, 0.7, fine.r)) * (0.55 + 0.7 * wide.g);
        float gravel = band(0.40, 0.60, fine.g * 0.5 + wide.a * 0.5 + band(0.5, 0.0, abs(shore)) * 0.16) * sand, close = band(42.0, 14.0, far);
        vec3 stones = vec3(0.15, 0.14, 0.125) * (0.6 + 0.6 * wide.b);
        if (close > 0.0 && gravel > 0.0) {
            vec4 stone = pebbles(place.xz * 2.1 + 31.0);
            if (stone.y <= 0.0) stone = pebbles(place.xz * 6.3);
            float body = band(0.0, 0.07, stone.y);
            vec3 tone = mix(vec3(0.20, 0.19, 0.175), mix(vec3(0.12, 0.125, 0.13), vec3(0.22, 0.17, 0.125), fract(stone.x * 7.0)), fract(stone.x * 23.0));
            stones = mix(stones, mix(bed * 0.7, tone * (0.75 + 0.5 * fract(stone.x * 41.0)), body), close);
            bump = mix(bump, vec2(-stone.z, stone.w) * body, gravel * close);
        }
        colour = mix(colour, mix(bed, stones, gravel), sand);
        colour *= mix(1.0, 0.50, band(0.24, 0.02, shore + (fine.r - 0.5) * 0.16));
        if (deep > 0.0) {
            vec2 drift = seconds * vec2(0.021, 0.013);
            float net = abs(texture(noise, place.xz * 0.13 + drift).r + texture(noise, place.zx * 0.17 - drift).g - 1.0);
            colour *= exp(-deep * vec3(0.80, 0.26, 0.22)) * (1.0 + 1.6 * band(0.10, 0.0, net) * band(2.6, 0.2, deep) * band(0.0, 0.25, deep) * close);
        }
    }
    // The lands' own tints.
    colour = mix(colour, bright(colour) * vec3(1.50, 0.95, 0.42), land.r * 0.55 * (1.0 - worn));
    colour = mix(colour, vec3(bright(colour)) * vec3(1.05, 0.98, 0.88), (1.0 - land.a) * 0.8);
    float snow = max(land.g, season.x) * 1.1 + band(52.0, 92.0, place.y + (wide.r - 0.5) * 34.0);
    snow = band(0.35, 0.75, snow - steep * 1.5 + ((fine.g - 0.5) * 0.25 + (wide.b - 0.5) * 0.9) * min(snow * 3.0, 1.0) - worn * 0.3);
    colour = mix(colour, vec3(0.62, 0.68, 0.78) * (0.9 + 0.2 * wide.g), snow);

    s.colour = colour;
    s.normal = normalize(s.normal + vec3(bump.x, 0.0, -bump.y) * 0.45 * near_by * (1.0 - snow));
    s.corner = uv.y;
    s.rough = mix(0.95, 0.55, snow * 0.5 + band(0.2, 0.0, shore) * 0.6);
#endif
}
