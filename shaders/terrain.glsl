// The land: meadow, trodden earth, forest floor and rock, mixed by what the ground knows of each spot. Colours of the vertices say
// how much it belongs to marsh, frost and wood, and how little to the blight; uv holds metres to the next road, roughly, and shade.
look    shadowless
value   vec4 water = -1.3 26 4 0              // its height; how far the village's square reaches; metres that are trodden round a hearth
value   vec4 road_end[8]                      // roads lead there from the village; b, a: the hearth of the camp beside it
value   vec4 field[8]                         // its middle, its way, its crop: wheat, flax, cabbages, hay
value   vec4 footpath[16]                     // from (r, g) to (b, a)
value   vec4 march_way[5]                     // points of the road to the Marches
value   vec4 beach = 0 0 0 0                  // of the Sea of Glass: from this x on, and whole from that; how high it reaches; 1 where there is one
shared  vec4 season                          // snow, autumn, spring, summer
shared  vec4 glitch_zone                     // where the ground falls into squares: its middle, its radius, how much
picture grass_d
picture grass_n
picture dirt_d
picture dirt_n
picture wood_d
picture rock_d
picture rock_n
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

vec4 fine, wide, vast;             // noise of about 10, 60 and 300 metres
float columns = 0.0, passes = 0.0; // the ring's forms by direction, as mountains.cpp carves them: the rest is beds of limestone

// The same grass never looks the same for long. Farther off than plants are drawn it has their colour: ears, flowers in drifts, and
// people's long narrow fields.
vec3 meadow(vec4 land, float far, float steep) {
    vec3 grass = mix(texture(grass_d, place.xz / 4.5).rgb, vec3(0.073, 0.113, 0.027), 1.0 - 0.75 * band(260.0, 60.0, far));
    float ripe = band(0.30, 0.75, wide.b * 0.5 + vast.r * 0.6), moist = band(0.55, 0.30, vast.b * 0.6 + wide.a * 0.4);
    grass = mix(grass, vec3(dot(grass, vec3(0.3, 0.6, 0.1))) * vec3(0.86, 0.74, 0.30), ripe * 0.55);
    grass *= mix(vec3(1.0), vec3(0.68, 0.78, 0.68), moist) * (0.53 + 0.47 * (wide.g + vast.g)) * (0.86 + 0.28 * fine.b);
    float afar = band(28.0, 75.0, far) * (1.0 - land.b);
    if (afar == 0.0) return grass;
    vec3 stand = grass * mix(vec3(1.22, 1.20, 1.12), vec3(1.70, 1.48, 1.30), ripe);
    float open = (1.0 - land.r) * (1.0 - land.g) * land.a, tilled = band(150.0, 110.0, length(place.xz)) * band(0.16, 0.08, steep) * open;
    if (tilled > 0.0) {
        vec2 at = mat2(0.83, 0.56, -0.56, 0.83) * place.xz + (wide.ra - 0.5) * 1.5;
        float row = floor(at.y / 47.0), strip = at.x / 11.0 + scatter(vec2(row, 3.0)) * 9.0, sown = scatter(vec2(floor(strip), row));
        float edge = min((0.5 - abs(fract(strip) - 0.5)) * 11.0, (0.5 - abs(fract(at.y / 47.0) - 0.5)) * 47.0);
        vec3 crop = sown < 0.22 ? stand * vec3(1.28, 1.14, 0.95) : sown < 0.36 ? vec3(0.150, 0.130, 0.052) * (0.7 + 0.6 * wide.g) : sown < 0.52 ? stand * vec3(0.66, 0.76, 0.74) : stand;
        stand = mix(stand, crop, tilled * 0.8 * band(0.1, 0.8, edge));
    }
#ifdef FINE
    vec4 drift = clamp((texture(noise, place.xz * 0.006) - 0.64) * 2.0, 0.0, 0.5) * open * band(0.15, 0.95, fine.a);
    stand += vec3(0.10, -0.02, -0.01) * drift.r + vec3(0.11, 0.10, 0.09) * drift.g + vec3(0.01, 0.01, 0.08) * drift.b + vec3(0.12, 0.10, 0.02) * drift.a;
#endif
    return mix(grass, stand, afar);
}

// Sown in rows, with a strip of grass round each field.
vec3 tilled_ground(vec3 grass, float far) {
    float middle = length(place.xz);
    if (middle < 25.0 || middle > 105.0) return grass;
    for (int i = 0; i < 8; i++) {
        vec2 d = place.xz - field[i].xy, l = vec2(cos(field[i].z), sin(field[i].z)), p = vec2(dot(d, l), d.y * l.x - d.x * l.y);
        float inside = min(15.0 - abs(p.x), 6.0 - abs(p.y)) + (fine.g - 0.5) * 0.7;
        if (inside < 0.0) continue;
        float kind = field[i].w, afar = band(18.0, 40.0, far), fades = band(30.0, 90.0, far);
        vec3 soil = vec3(0.088, 0.060, 0.036) * (0.6 + 0.8 * fine.b), crop;
        float row = 0.0;
        if (kind < 0.5) crop = vec3(0.330, 0.235, 0.075) * (0.75 + 0.5 * wide.b), row = band(0.16, 0.30, abs(fract(p.y / 0.6) - 0.5));
        else if (kind < 1.5) crop = mix(vec3(0.085, 0.140, 0.075), vec3(0.110, 0.150, 0.330), band(0.35, 0.65, fine.r * 0.5 + wide.g * 0.5) * 0.75), row = band(0.16, 0.30, abs(fract(p.y / 0.6) - 0.5));
        else if (kind < 2.5) crop = vec3(0.082, 0.130, 0.060), row = band(0.20, 0.34, abs(fract((p.y + 5.0) / 1.25 + 0.5) - 0.5)), afar = band(30.0, 55.0, far);
        else return mix(grass, vec3(0.190, 0.205, 0.070) * (0.85 + 0.25 * step(0.5, fract(p.y / 4.4))) * (0.8 + 0.4 * fine.b), band(0.0, 0.6, inside));
        vec3 sown = mix(soil, crop, afar * mix(1.0 - row, 0.8, fades));
        return mix(grass, sown, band(0.0, 0.5, inside));
    }
    return grass;
}

// A picture laid on a slope from its three sides, so that it is drawn out on none.
vec3 on_slope(sampler2D picture, vec3 n, float metres) {
    vec3 w = pow(abs(n), vec3(6.0)), p = place / metres + wide.rgb * 0.25;
    w /= w.x + w.y + w.z;
    return texture(picture, vec2(p.z, -p.y)).rgb * w.x + texture(picture, p.xz).rgb * w.y + texture(picture, vec2(p.x, -p.y)).rgb * w.z;
}

// Beds of limestone over beds, split into buttresses. Turns the normal; a: how much of a ledge it is, where something grows.
vec4 limestone(inout vec3 normal, float near_by, float bare, out float grain) {
    vec3 slope = normal;
    vec2 w = normal.xz * normal.xz, bend = vec2(vast.r * 0.20, vast.b * 0.08 + wide.r * 0.02), x = vec2(place.x, -place.y), z = vec2(place.z, -place.y);
    float side = band(0.3, 0.7, w.x / (w.x + w.y + 0.0001));
    vec3 wall, face, tone;
    if (columns > 0.5) {                                       // the same picture on its side: joints stand upright
        vec2 a = vec2(place.y / 90.0, x.x / 34.0) + bend, b = vec2(place.y / 90.0, z.x / 34.0) + bend;
        wall = mix(texture(cliff, a).grb, texture(cliff, b).grb, side), face = mix(texture(cliff, a.yx * 0.31).rgb, texture(cliff, b.yx * 0.31).rgb, side);
        tone = mix(vec3(0.150, 0.152, 0.160), vec3(0.225, 0.178, 0.140), band(0.4, 0.7, vast.g * 0.5 + wide.b * 0.5));
    } else {
        wall = mix(texture(cliff, x / 48.0 + bend).rgb, texture(cliff, z / 48.0 + bend).rgb, side);
        face = mix(texture(cliff, x / 163.0 + bend).rgb, texture(cliff, z / 163.0 + bend).rgb, side);
        tone = mix(vec3(0.230, 0.226, 0.222), vec3(0.305, 0.268, 0.212), band(0.3, 0.7, vast.g * 0.6 + wide.b * 0.4));
    }
    vec2 turn = (wall.xy + face.xy) * 2.0 - 2.0;
    vec3 rock = tone * (0.30 + 1.05 * wall.b) * (0.55 + 0.75 * face.b);
    grain = 0.5;
    if (near_by > 0.0) {                                       // from near the wide pictures are a blur: blocks, cracks and grit take over
        float crack = bright(on_slope(rock_d, slope, 6.0)) * 2.4, bed = on_slope(cliff, slope, 21.0).b;
#ifdef FINE
        crack *= bright(on_slope(rock_d, slope.zyx, 1.9)) * 2.4;
        vec2 block = on_slope(rock_n, slope, 7.3).xy * 2.0 - 1.0, chip = on_slope(rock_n, slope, 1.9).xy * 2.0 - 1.0;
        turn = mix(turn, turn * 0.25 + block * 2.2 + chip * 1.1, near_by);
#endif
        float grit = mix(1.0, bright(on_slope(dirt_d, slope, 2.3)) * 8.3, 0.85 * band(34.0, 6.0, length(seen)));
        grain = clamp(0.5 * crack * (0.4 + bed) * (0.4 + 0.6 * grit), 0.0, 1.0);
        vec3 plain = mix(vec3(0.215, 0.212, 0.208), vec3(0.275, 0.245, 0.200), band(0.35, 0.65, vast.g * 0.4 + fine.b * 0.6));
        rock = mix(rock, mix(plain, rock, columns > 0.5 ? 0.8 : 0.3) * crack * crack * grit * (0.40 + 0.95 * bed), near_by);
    }
    normal = normalize(normal + vec3(turn.x * (1.0 - side), turn.y, turn.x * side) * (bare * 0.85));
    // What grows there begins in the cracks, and ends in tufts.
    float ledge = normal.y + (fine.g - 0.5) * 0.30 + (vast.a - 0.5) * 0.55;
    return vec4(rock, band(0.42, 0.68, ledge + (0.5 - grain) * 0.45 * near_by));
}

void surface(inout Surface s) {
#ifndef DEPTH
    vec4 land = paint;
    float far = length(seen), near_by = band(90.0, 25.0, far), steep = 1.0 - s.normal.y;
    fine = texture(noise, place.xz * 0.09), wide = texture(noise, place.zx * 0.017), vast = texture(noise, place.xz * 0.0031);

    vec2 way = place.xz * inversesqrt(dot(place.xz, place.xz) + 1.0);
    columns = band(0.05, 0.15, dot(way, vec2(0.78, -0.63)) + (vast.a - 0.5) * 0.5 + (wide.g - 0.5) * 0.15);
    passes = band(0.80, 0.96, max(dot(way, vec2(-0.83, -0.56)), dot(way, vec2(-0.16, 0.99))) + (vast.r - 0.5) * 0.2) * band(185.0, 215.0, length(place.xz));
    vec4 rock = vec4(0.0);
    float bare = band(0.17, 0.30, steep - 0.14 * passes + (wide.a - 0.5) * 0.20 + (fine.r - 0.5) * 0.05), soil = 1.0, height = 0.3, grain = 0.5;
    if (bare > 0.004) {
        rock = limestone(s.normal, near_by, bare, grain);
        soil = 1.0 - bare * (1.0 - rock.a), steep = mix(steep, 1.0 - s.normal.y, 0.7 * bare);
    }
    vec3 colour = rock.rgb;
    vec2 bump = vec2(0.0);
    if (soil > 0.004) {
        vec3 grass = tilled_ground(meadow(land, far, steep), far), ground = grass;
        height = bright(grass) * 3.0;
        if (near_by > 0.0) bump = (texture(grass_n, place.xz / 4.5).xy * 2.0 - 1.0) * 0.8;
        ground = mix(ground, vec3(bright(grass)) * vec3(0.98, 0.96, 0.50), band(14.0, 46.0, place.y) * 0.6);          // short and dry on the mountains
        ground = mix(ground, vec3(0.030, 0.050, 0.018), band(0.42, 0.62, wide.g) * 0.75 * bare);                      // dwarf pine between the rocks
        if (bare * near_by > 0.004) ground = mix(ground, vec3(0.058, 0.068, 0.024) * (0.30 + 1.4 * grain) * (0.5 + 0.5 * fine.b + 4.0 * bright(on_slope(grass_d, s.normal, 1.7))), bare * near_by * 0.75);        // moss and cushions on the ledges
        // Below the walls lies what has fallen from them.
        float scree = band(192.0, 212.0, length(place.xz)) * band(0.05, 0.14, steep) * band(0.47, 0.60, wide.r * 0.5 + vast.b * 0.3 + fine.g * 0.2);
        if (scree > 0.004) ground = mix(ground, vec3(bright(texture(dirt_d, place.xz / 3.3).rgb)) * vec3(1.82, 1.71, 1.52) * (0.7 + 0.6 * fine.b), scree);
        if (land.b > 0.01) {                                   // under trees: needles and moss
            vec3 needles = texture(wood_d, place.xz / 5.0).rgb * (0.70 + 0.5 * wide.g);
            needles = mix(needles, vec3(0.036, 0.058, 0.014) * (0.6 + 0.8 * fine.b), band(0.50, 0.66, fine.r * 0.45 + wide.b * 0.55) * 0.8);
            ground = mix(ground, needles, band(0.25, 0.75, land.b + (fine.r - 0.5) * 0.5));
        }
        // Peat between wet moss; ash that has dried and cracked.
        if (land.r > 0.01) ground = mix(ground, vec3(0.034, 0.025, 0.016), band(0.50, 0.64, fine.r * 0.4 + wide.g * 0.6) * 0.8 * land.r);
        if (land.a < 0.99) ground *= mix(1.0, 0.30 + 1.15 * texture(cliff, place.xz / 14.0).b, 1.0 - land.a);
        // Trodden earth comes through where feet go: roads and the village square.
        float square = length(place.xz) - water.y + 7.0, road = min(uv.x, square);
        if (road < 6.0) {
            vec2 p = place.xz;
            square += 14.0 * band(0.37, 0.49, wide.g * 0.55 + fine.b * 0.2 + vast.r * 0.25) * band(10.5, 14.0, length(p));            // greens between the ways across it
            for (int i = 0; i < 8; i++) square = min(square, length(p - road_end[i].zw) - water.z);
            float lane = p.x > 320.0 ? uv.x : 9.0;              // the Marches' roads are wide enough for their vertices
            for (int i = 0; i < 8; i++) lane = min(lane, to_line(p, vec2(0.0), road_end[i].xy));
            for (int i = 0; i < 4; i++) lane = min(lane, to_line(p, march_way[i].xy, march_way[i + 1].xy));
            road = min(lane, square);
            for (int i = 0; i < 16; i++) road = min(road, to_line(p, footpath[i].xy, footpath[i].zw) + 0.4);
            float worn = band(2.3, 1.5, road + (fine.g - 0.5) * 1.7 + (wide.r - 0.5) * 1.2 + (height - 0.33) * 1.6);
            if (worn > 0.004) {
                vec3 dirt = mix(texture(dirt_d, p / 5.0).rgb, texture(dirt_d, p.yx / 6.8 + 0.3).rgb, band(0.35, 0.65, wide.a));
                dirt *= 0.58 + 0.52 * wide.g + 0.32 * fine.b;
                // Feet press it darker and smoother; rain stays in the hollows.
                dirt *= mix(vec3(1.0), vec3(0.62, 0.58, 0.55), band(0.50, 0.66, wide.b * 0.55 + vast.g * 0.2 + fine.r * 0.3) * 0.8);
                // Wheels leave two ruts; between them, and where few walk, green comes back.
                float open = band(-2.0, 1.5, square), rut = band(0.42, 0.14, abs(lane + (fine.a - 0.5) * 0.5 - 0.78)) * open;
                float green = max(band(0.54, 0.70, fine.a * 0.5 + wide.b * 0.5) * band(-4.0, 0.5, road), band(0.45, 0.10, lane) * band(0.30, 0.55, fine.g) * open);
                dirt = mix(dirt * (1.0 - 0.30 * rut), grass * 1.15, green * 0.8);
                ground = mix(ground, dirt, worn);
                if (near_by > 0.0) bump = mix(bump, texture(dirt_n, p / 5.0).xy * 2.0 - 1.0, worn);
                land.r *= 1.0 - worn, land.g *= 1.0 - 0.3 * worn;
            }
        }
        colour = mix(colour, ground, soil);
        bump *= 1.0 - bare;
    }
    // Pale sand in tongues between the grass. Each tide left its line of shells, and wind its ripples.
    float pale = 0.0;
    vec3 strand = vec3(0.0);
    if (beach.w > 0.0 && place.y < beach.z + 7.0) {
        pale = band(beach.x, beach.y, place.x) * band(0.5, -0.5, place.y - beach.z + 7.0 * (wide.g - 0.5) + 2.0 * (fine.b - 0.5) + 1.2 * (height - 0.33));
        vec2 blown = texture(noise, vec2(place.x * 0.62, place.z * 0.24) + wide.rb * 2.0 + fine.rb * 0.25).rg - 0.5;
        float grit = bright(texture(dirt_d, place.xz / 2.3).rgb) * 8.3, line = abs(fract(place.y * 0.55 + (wide.r - 0.5) * 1.3 + (fine.g - 0.5) * 0.25) - 0.5);
        strand = mix(vec3(0.290, 0.255, 0.190), vec3(0.350, 0.322, 0.258), wide.a);
        strand *= (0.80 + 0.25 * fine.b + 0.14 * blown.x * near_by) * mix(1.0, 0.55 + 0.45 * grit, 0.6 * near_by);
        strand *= mix(vec3(1.0), vec3(0.72, 0.69, 0.62), band(0.10, 0.02, line) * band(0.35, 0.60, fine.r));
        colour = mix(colour, strand, pale);
        bump = mix(bump, blown * 0.45, pale);
    }
    // Shore: turf breaks off over sand and gravel. Water takes the red out of what lies under it; the sun draws its net there.
    float shore = place.y - water.x;
    if (shore < 1.4) {
        float sand = band(0.75, 0.30, shore + (fine.b - 0.5) * 0.8 + (wide.r - 0.5) * 0.5), deep = max(-shore, 0.0);
        vec3 bed = mix(vec3(0.165, 0.130, 0.085), vec3(0.090, 0.078, 0.055), band(0.3, 0.7, fine.r)) * (0.55 + 0.7 * wide.g);
        bed = mix(bed, strand * 0.85, pale);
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
        colour = mix(colour, strewn, sand), s.normal = normalize(mix(s.normal, normalize(facing), sand));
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
    // Snow: wind draws it into ripples, grass comes through where it is thin.
    float snow = max(land.g, season.x) * 1.1 + band(52.0, 92.0, place.y + (wide.r - 0.5) * 34.0);
    snow = band(0.35, 0.75, snow - steep * 1.5 + ((fine.g - 0.5) * 0.25 + (wide.b - 0.5) * 0.9) * min(snow * 3.0, 1.0));
    if (snow > 0.004) {
        vec2 p = place.xz * mat2(0.84, 0.54, -0.54, 0.84);
        float thin = band(0.95, 0.35, snow), drift = texture(noise, p * vec2(0.016, 0.055) + wide.rg * 0.10).g;
        vec2 ripple = vec2(0.0);
#ifdef FINE
        ripple = (texture(noise, p * vec2(0.10, 0.42) + fine.rb * 0.05).rg - 0.5) * near_by;
#endif
        snow *= 1.0 - thin * band(0.35, 0.60, fine.b * 0.5 + height) * 0.8;
        colour = mix(colour, vec3(0.49, 0.49, 0.50) * (0.80 + 0.40 * drift + 0.30 * ripple.x), snow);
        s.normal = normalize(s.normal + vec3(0.54, 0.0, 0.84) * ((drift - 0.5) * 0.5 + ripple.y * 0.55) * snow);
    }

    if (glitch_zone.w > 0.0) {
        // Squares of half a metre: some have forgotten their colour, some are lit, and each thinks anew now and then.
        vec2 one = floor(place.xz * 2.0), f = abs(fract(place.xz * 2.0) - 0.5);
        float off = length(one * 0.5 + 0.25 - glitch_zone.xy) / max(glitch_zone.z, 1.0), here = step(off + 0.25 * scatter(one), 1.05) * glitch_zone.w;
        float beat = scatter(one + floor(seconds * (0.4 + scatter(one.yx)) + 9.0 * scatter(one))), fine_by = band(60.0, 20.0, far);
        vec3 hue = scatter(one.yx + 3.0) > 0.5 ? vec3(1.0, 0.20, 0.80) : vec3(0.15, 0.92, 1.0);
        float level = floor(bright(colour) * 24.0 + 0.5) / 24.0 + 0.01;
        colour = mix(colour, mix(vec3(level) * vec3(0.80, 0.72, 1.05), colour, 0.35) * (0.75 + 0.5 * scatter(one * 1.7)), here * 0.85);
        s.glow = hue * (here * step(0.955, beat) * (0.25 + 0.75 * band(0.5, 0.40, max(f.x, f.y))) * 0.8 * steady);
        colour *= 1.0 - here * 0.45 * band(0.44, 0.49, max(f.x, f.y)) * fine_by;
    }
    s.colour = colour;
    s.normal = normalize(s.normal + vec3(bump.x, 0.0, -bump.y) * 0.45 * near_by * (1.0 - snow));
    s.corner = uv.y;
    s.rough = mix(0.95, 0.55, snow * 0.5 + band(0.2, 0.0, shore) * 0.6);
#endif
}
