// The land: meadow, trodden earth, forest floor and rock, mixed by what the ground knows of each spot. Colours of the vertices say
// how much it belongs to marsh, frost and wood, and how little to the blight; uv holds metres to the next road, roughly, and shade.
look    shadowless
value   vec4 water = -1.3 26 0 0              // its height; how far the village's square reaches
value   vec4 road_end[8]                      // roads lead there from the village
value   vec4 march_way[5]                     // points of the road to the Marches
shared  vec4 season                          // snow, autumn, spring, summer
picture grass_d
picture grass_n
picture dirt_d
picture dirt_n
picture wood_d
picture rock_d
picture cliff                                // a wall of limestone 48 m wide: red and green its normal, blue the light on it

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
    vec4 fine = texture(noise, place.xz * 0.09), wide = texture(noise, place.zx * 0.017), vast = texture(noise, place.xz * 0.0031);
    float steep = 1.0 - s.normal.y, high = band(14.0, 46.0, place.y);

    // Meadow: the same grass never looks the same for long.
    vec2 at = place.xz / 4.5;
    vec3 grass = mix(texture(grass_d, at).rgb, vec3(0.073, 0.113, 0.027), 1.0 - 0.75 * band(260.0, 60.0, far));
    float ripe = band(0.30, 0.75, wide.b * 0.5 + vast.r * 0.6), moist = band(0.55, 0.30, vast.b * 0.6 + wide.a * 0.4);
    grass = mix(grass, vec3(dot(grass, vec3(0.3, 0.6, 0.1))) * vec3(0.86, 0.74, 0.30), ripe * 0.55);
    grass = mix(grass, grass * vec3(0.68, 0.78, 0.68), moist);
    grass *= 0.53 + 0.47 * (wide.g + vast.g);
    // Farther off than plants are drawn, the ground has their colour: ears, clover, flowers in drifts, rows of mown hay.
    float afar = band(28.0, 75.0, far) * (1.0 - land.b);
    if (afar > 0.0) {
        vec3 stand = grass * mix(vec3(1.25, 1.22, 1.15), vec3(1.75, 1.50, 1.35), ripe);
        float hay = band(0.56, 0.62, vast.a * 0.7 + wide.r * 0.3) * band(0.16, 0.08, steep);
        stand = mix(stand, stand * vec3(1.30, 1.14, 1.02) * (0.94 + 0.12 * band(-0.4, 0.4, sin(dot(place.xz, vec2(0.46, 0.80))))), hay * 0.8);
        stand = mix(stand, vec3(0.125, 0.130, 0.070), band(0.62, 0.85, wide.a) * band(0.45, 0.70, fine.b) * 0.45 * (1.0 - hay));
        grass = mix(grass, stand, afar);
    }
    vec3 colour = mix(grass, vec3(bright(grass)) * vec3(0.98, 0.96, 0.50), high * 0.6);      // short and dry on the mountains
    vec2 bump = (texture(grass_n, at).xy * 2.0 - 1.0) * 0.8;
    float height = bright(grass) * 3.0;

    if (land.b > 0.01) {                                       // under trees
        vec3 needles = texture(wood_d, at * 0.9).rgb * (0.75 + 0.5 * wide.g);
        needles = mix(needles, vec3(0.036, 0.058, 0.014) * (0.6 + 0.8 * fine.b), band(0.50, 0.66, fine.r * 0.45 + wide.b * 0.55) * 0.8);   // moss
        colour = mix(colour, needles, band(0.25, 0.75, land.b + (fine.r - 0.5) * 0.5));
    }
    // Trodden earth comes through where feet go: roads and the village square.
    float square = length(place.xz) - water.y + 7.0, road = min(uv.x, square);
    if (road < 6.0) {
        vec2 p = place.xz;
        float lane = p.x > 320.0 ? uv.x : 9.0;                  // the Marches' roads are wide enough for their vertices
        for (int i = 0; i < 8; i++) lane = min(lane, to_line(p, vec2(0.0), road_end[i].xy));
        for (int i = 0; i < 4; i++) lane = min(lane, to_line(p, march_way[i].xy, march_way[i + 1].xy));
        road = min(lane, square);
        float worn = band(2.3, 1.5, road + (fine.g - 0.5) * 1.7 + (wide.r - 0.5) * 1.2 + (height - 0.33) * 1.6);
        if (worn > 0.004) {
            vec2 p_dirt = p / 5.0;
            vec3 dirt = texture(dirt_d, p_dirt).rgb, again = texture(dirt_d, p_dirt.yx * 0.74 + 0.3).rgb;
            dirt = mix(dirt, again, band(0.35, 0.65, wide.a)) * (0.46 + 0.40 * wide.g + 0.22 * fine.b);
            // Feet press it darker and smoother; rain stays in the hollows.
            float damp = band(0.50, 0.66, wide.b * 0.55 + vast.g * 0.2 + fine.r * 0.3);
            dirt *= mix(vec3(1.0), vec3(0.62, 0.58, 0.55), damp * 0.8);
            // Wheels leave two ruts; between them, and where few walk, green comes back.
            float open = band(-2.0, 1.5, square), rut = band(0.42, 0.14, abs(lane + (fine.a - 0.5) * 0.5 - 0.78)) * open;
            dirt *= 1.0 - 0.30 * rut;
            float green = max(band(0.54, 0.70, fine.a * 0.5 + wide.b * 0.5) * band(-4.0, 0.5, road), band(0.45, 0.10, lane) * band(0.30, 0.55, fine.g) * open) * 0.8;
            dirt = mix(dirt, grass * 1.15, green);
            colour = mix(colour, dirt, worn);
            bump = mix(bump, texture(dirt_n, p_dirt).xy * 2.0 - 1.0, worn);
            land.r *= 1.0 - worn, land.g *= 1.0 - 0.3 * worn;
        }
    }
    // Limestone where nothing holds on: beds over beds, split into buttresses; what grows keeps to the ledges.
    float bare = band(0.17, 0.30, steep + (wide.a - 0.5) * 0.20 + (fine.r - 0.5) * 0.05);
    if (bare > 0.004) {
        vec2 w = s.normal.xz * s.normal.xz;
        float side = band(0.3, 0.7, w.x / (w.x + w.y + 0.0001));
        vec2 bend = vec2(vast.r * 0.20, vast.b * 0.08 + wide.r * 0.02);
        vec3 wall = mix(texture(cliff, vec2(place.x, -place.y) / 48.0 + bend).rgb, texture(cliff, vec2(place.z, -place.y) / 48.0 + bend).rgb, side);
        vec3 face = mix(texture(cliff, vec2(place.x, -place.y) / 163.0 + bend).rgb, texture(cliff, vec2(place.z, -place.y) / 163.0 + bend).rgb, side);
        vec2 turn = (wall.xy + face.xy) * 2.0 - 2.0;
        vec3 n = normalize(s.normal + (mix(vec3(1.0, 0.0, 0.0), vec3(0.0, 0.0, 1.0), side) * turn.x + vec3(0.0, turn.y, 0.0)) * bare * 0.85);
        vec3 rock = mix(vec3(0.245, 0.240, 0.235), vec3(0.335, 0.290, 0.225), band(0.3, 0.7, vast.g * 0.6 + wide.b * 0.4));
        rock *= (0.30 + 1.05 * wall.b) * (0.55 + 0.75 * face.b);
        if (near_by > 0.0) rock *= mix(1.0, 0.35 + 1.5 * bright(texture(rock_d, (side > 0.5 ? place.zy : place.xy) / 6.0).rgb), near_by);
        float ledge = band(0.56, 0.74, n.y + (fine.g - 0.5) * 0.25 + (vast.a - 0.5) * 0.30);
        colour = mix(mix(rock, mix(colour, vec3(0.030, 0.050, 0.018), band(0.42, 0.62, wide.g) * 0.75), ledge), colour, 1.0 - bare);
        bump *= 1.0 - bare;
        s.normal = n;
        steep = mix(steep, 1.0 - n.y, 0.7);
    }
    // Shore: turf breaks off over sand and gravel. Water takes the red out of what lies under it; the sun draws its net there.
    float shore = place.y - water.x;
    if (shore < 1.4) {
        float sand = band(0.75, 0.30, shore + (fine.b - 0.5) * 0.8 + (wide.r - 0.5) * 0.5), deep = max(-shore, 0.0);
        vec3 bed = mix(vec3(0.165, 0.130, 0.085), vec3(0.090, 0.078, 0.055), band(0.3, 0.7, fine.r)) * (0.55 + 0.7 * wide.g);
        float gravel = band(0.36, 0.62, fine.g * 0.5 + wide.a * 0.5 + band(0.5, 0.0, abs(shore)) * 0.16), close = band(42.0, 14.0, far);
        vec3 strewn = mix(bed, vec3(0.135, 0.126, 0.112) * (0.6 + 0.6 * wide.b), gravel * 0.6);
#ifdef FINE                                                    // a chip without branches would look for stones everywhere
        if (close > 0.0 && gravel * sand > 0.0) {
            vec4 stone = pebbles(place.xz * 2.1 + 31.0);
            if (stone.y <= 0.0 || stone.x > gravel) stone = pebbles(place.xz * 6.3);
            float body = stone.x > gravel ? 0.0 : band(0.0, 0.07, stone.y) * close;
            vec3 tone = mix(vec3(0.20, 0.19, 0.175), mix(vec3(0.12, 0.125, 0.13), vec3(0.22, 0.17, 0.125), fract(stone.x * 7.0)), fract(stone.x * 23.0));
            strewn = mix(mix(strewn, bed, close), tone * (0.75 + 0.5 * fract(stone.x * 41.0)), body);
            bump = mix(bump, vec2(-stone.z, stone.w), body * sand);
        }
#endif
        colour = mix(colour, strewn, sand);
        colour *= mix(1.0, 0.42, band(0.30, 0.02, shore + (fine.r - 0.5) * 0.16));
        if (deep > 0.0) {
            vec2 drift = seconds * vec2(0.021, 0.013);
            float net = abs(texture(noise, place.xz * 0.13 + drift).r + texture(noise, place.zx * 0.17 - drift).g - 1.0);
            colour *= exp(-deep * vec3(1.10, 0.30, 0.30)) * (1.0 + 1.6 * band(0.10, 0.0, net) * band(2.6, 0.2, deep) * band(0.0, 0.25, deep) * close);
        }
    }
    // The lands' own tints.
    colour = mix(colour, bright(colour) * vec3(1.50, 0.95, 0.42), land.r * 0.55);
    colour = mix(colour, vec3(bright(colour)) * vec3(1.05, 0.98, 0.88), (1.0 - land.a) * 0.8);
    float snow = max(land.g, season.x) * 1.1 + band(52.0, 92.0, place.y + (wide.r - 0.5) * 34.0);
    snow = band(0.35, 0.75, snow - steep * 1.5 + ((fine.g - 0.5) * 0.25 + (wide.b - 0.5) * 0.9) * min(snow * 3.0, 1.0));
    colour = mix(colour, vec3(0.62, 0.68, 0.78) * (0.9 + 0.2 * wide.g), snow);

    s.colour = colour;
    s.normal = normalize(s.normal + vec3(bump.x, 0.0, -bump.y) * 0.45 * near_by * (1.0 - snow));
    s.corner = uv.y;
    s.rough = mix(0.95, 0.55, snow * 0.5 + band(0.2, 0.0, shore) * 0.6);
#endif
}
