// A camp's ground: earth that many feet have trodden, and the grass that takes it back beyond the border. uv from 0 to 1 over all of it.
value   vec4 plot = 20 450 3 0                // metres from the middle to the plot's border, and to the ground's; half the width of the way in
picture earth
picture earth_bumps
picture grass
picture grass_bumps

void surface(inout Surface s) {
    vec2 p = (uv * 2.0 - 1.0) * plot.y;
    float broad = texture(noise, p * 0.013).r, worn = texture(noise, p * 0.043).b, fine = texture(noise, p * 0.19).g;
    float within = plot.x - max(abs(p.x), abs(p.y)), way = min(plot.z - abs(p.x) + 0.10 * min(0.0, p.y + plot.x), 10.0 - p.y);
    float bare = band(-0.35, 0.45, max(within, way) + (worn - 0.5) * 2.6 + (fine - 0.5) * 1.4);
    bare *= 1.0 - 0.85 * band(0.56, 0.66, worn * 0.6 + fine * 0.4) * band(6.0, 12.0, length(p)) * band(8.0, 1.0, within) * band(0.5, -1.5, way);  // where few walk
    vec2 e = p / 5.0, g = p / 4.1;
    vec3 soil = texture(earth, e).rgb * vec3(0.69, 0.60, 0.50) * (0.82 + 0.36 * broad), green = texture(grass, g).rgb * mix(vec3(0.50, 0.62, 0.42), vec3(0.72, 0.72, 0.46), band(0.35, 0.65, broad));
    s.colour = mix(green, soil, bare);
    s.normal = bumped(s.normal, mix(texture(grass_bumps, g).rgb, texture(earth_bumps, e).rgb, bare), p, 1.0);
    s.rough = 0.95;
}
