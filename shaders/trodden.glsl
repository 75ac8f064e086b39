// A camp's ground, a clearing in a wood: grass that many feet have pressed, bare where they go from the gate to the Heart, round it, and from
// tent to tent behind the border. uv from 0 to 1 over all of it.
value   vec4 plot = 20 450 1.9 14             // metres from the middle to the plot's border, and to the ground's; half the width of the way; the Heart's z
picture earth
picture earth_bumps
picture grass
picture grass_bumps

void surface(inout Surface s) {
    vec2 p = (uv * 2.0 - 1.0) * plot.y;
    float broad = texture(noise, p * 0.013).r, worn = texture(noise, p * 0.043).b, fine = texture(noise, p * 0.19).g;
    float out_there = max(abs(p.x), abs(p.y)), within = plot.x - out_there;
    float bend = 1.5 * sin(p.y * 0.21) * band(plot.x, plot.x - 8.0, abs(p.y));
    float way = min(plot.z - abs(p.x - bend), plot.w - p.y), round = 6.5 - length(p - vec2(0.0, plot.w));
    float tents = min(1.5 - abs(out_there - plot.x - 2.6), p.y + 16.0), often = 9.0 * (worn * 0.6 + broad * 0.4 - 0.56) * band(0.0, 5.0, within) - 0.3;
    float bare = band(-0.9, 0.7, max(max(way, round), max(tents, often)) + (worn - 0.5) * 2.4 + (fine - 0.5) * 1.8);
    vec2 e = p / 5.0, g = p / 4.1;
    vec3 soil = texture(earth, e).rgb * vec3(0.74, 0.62, 0.49) * (0.78 + 0.30 * broad + 0.22 * fine);
    vec3 green = texture(grass, g).rgb * mix(vec3(0.44, 0.56, 0.36), vec3(0.66, 0.68, 0.42), band(0.35, 0.65, broad));
    // Pressed grass is pale and dry; under the trees leaves lie on moss.
    green = mix(green, bright(green) * vec3(1.42, 1.12, 0.52), band(-1.5, 2.5, within) * (0.35 + 0.45 * fine));
    float under = band(26.0, 35.0, length(p) + (worn - 0.5) * 9.0);
    green = mix(green, mix(green * 0.55, texture(earth, p / 2.7).rgb * vec3(0.44, 0.30, 0.17), band(0.42, 0.60, fine * 0.6 + worn * 0.4)), under * 0.85);
    // Where most feet go it is smooth and dark in the middle.
    soil *= 1.0 - 0.22 * band(0.2, 1.6, max(way, round - 2.0));
    s.colour = mix(green, soil, bare);
    s.normal = bumped(s.normal, mix(texture(grass_bumps, g).rgb, texture(earth_bumps, e).rgb, bare), p, 1.0);
    s.rough = 0.95;
}
