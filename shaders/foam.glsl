// Foam round what stands in water: a ring that breathes, and in a river a wake that opens downstream (+z).
look  blended unlit shadowless
each  float flow
each  float radius
each  float chance

void surface(inout Surface s) {
    vec2 p = rest.xz;                                          // in radii
    vec2 grain = texture(noise, p * radius * 0.35 - vec2(0.0, seconds * 0.22 * flow) + chance).rg;
    float far = length(p) + (grain.x - 0.5) * 0.5, breath = 0.10 * sin(seconds * 0.9 + chance * 40.0);
    float ring = band(0.35, 0.0, abs(far - 1.12 - breath * (1.0 - flow))) * (0.25 + 0.95 * flow * band(0.6, -0.6, p.y));
    float open = abs(p.x) - 0.75 - max(p.y, 0.0) * 0.32;
    float wake = band(0.30, 0.0, abs(open + (grain.y - 0.5) * 0.5)) * band(-0.3, 0.4, p.y) * band(3.3, 0.6, p.y) * flow;
    float tail = band(0.9, 0.2, abs(p.x)) * band(0.5, 1.0, p.y) * band(3.2, 1.0, p.y) * flow * 0.6;
    float foam = max(ring, max(wake, tail)) * band(0.34, 0.66, grain.x * 0.6 + grain.y * 0.4 + 0.08);
    s.colour = 0.55 * (sky_top.rgb + sky_rim.rgb * 0.6 + sun_light.rgb * (0.15 + 0.5 * sunlit(vec3(0.0, 1.0, 0.0))));
    s.alpha = foam * 0.7;
}
