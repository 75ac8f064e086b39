// Sky: the air's own colours, a sun or moon, stars, and clouds that shine where the sun comes through.
look unlit unfogged last two_sided shadowless
picture painted                            // clouds.png

void shape(inout Vertex v) { v.seen = v.rest * 1000.0; }

float thickness(vec2 at) {
    vec2 bend = texture(noise, at * 0.7).ba * 0.16;
    return texture(noise, at + bend).r * 0.68 + texture(noise, at * 3.3 - bend).g * 0.24 + texture(noise, at * 9.0).b * 0.08;
}

void surface(inout Surface s) {
    float near = dot(sight, sun_way.xyz), high = max(sight.y, 0.0);
    s.colour = sky(sight);
    vec2 star = sight.xz / (high + 0.3) * 60.0, in_cell = fract(star) - 0.5;
    uvec2 c = uvec2(ivec2(floor(star)) + 512);
    uint h = (c.x * 40503u ^ c.y * 30011u) * 2654435u;
    float size = float(h >> 8 & 255u) / 255.0;
    s.colour += clock.y * band(0.11, 0.0, length(in_cell)) * band(0.88, 1.0, size) * 1.2 * band(0.05, 0.4, high);
    float disc = band(0.99962, 0.99978, near) * 14.0;
    if (sun_way.w > 0.5) {                     // the moon is larger, and has its dark plains
        disc = band(0.99935, 0.99945, near) * (1.2 + 2.6 * band(0.40, 0.56, texture(noise, (sight.xy + sight.z) * 3.0).r));
    }
    s.colour += sun_light.rgb * (disc + 0.6 * pow(near, 900.0) + 0.05 * pow(near, 60.0));
#if HAS_painted
    // Heaped clouds; the picture tells how they bulge, so that the sun of every hour lights them. They go round once an hour.
    vec2 at = vec2(atan(sight.x, sight.z) / 6.2831853 + 0.5 + seconds / 3600.0, acos(high) / 1.5707963);
    vec4 grain = texture(noise, at * vec2(24.0, 6.0)), fine = texture(noise, at * vec2(72.0, 18.0));
    vec4 heap = textureLod(painted, vec2(at.x, min(at.y, 0.998)) + (grain.rg - 0.5) * vec2(0.003, 0.008), 0.0);
    float deep = heap.a + (grain.b - 0.5) * 0.30 + (fine.g - 0.5) * 0.22;
    float cloud = band(0.40, 0.62, deep) * band(0.0, 0.06, high);
    vec2 bulge = heap.rg * 2.0 - 1.0;
    vec3 right = normalize(vec3(sight.z, 0.0, -sight.x) + vec3(1e-4, 0.0, 0.0));
    vec3 side = right * bulge.x + cross(sight, right) * bulge.y - sight * sqrt(max(1.0 - dot(bulge, bulge), 0.0));
    float lit = band(-0.45, 0.95, dot(side, sun_way.xyz) + (fine.r - 0.5) * 0.25) * (0.55 + 0.45 * heap.b);
    vec3 shade = mix(sky_rim.rgb, sky_top.rgb, 0.45);
    vec3 white = shade * (0.62 + 0.40 * heap.b) + sun_light.rgb * (0.38 * lit + 0.6 * pow(near, 8.0) * band(0.95, 0.45, deep));
    s.colour = mix(s.colour, mix(white, haze(sight), exp(-high * 7.0) * 0.8), cloud);
#else
    vec2 at = sight.xz / (high + 0.20) * 0.15 + vec2(0.9, 0.1) + seconds * 0.0005;
    float thick = thickness(at), ahead = thickness(at + sun_way.xz * 0.014);
    float cloud = band(1.0 - clock.z, 1.16 - clock.z, thick) * band(0.02, 0.14, high);
    float open = clamp(0.55 + (thick - ahead) * 5.0, 0.0, 1.0) * band(1.75 - clock.z, 0.95 - clock.z, thick);
    vec3 white = mix(sky_rim.rgb, sky_top.rgb, 0.4) * 0.8 + sun_light.rgb * (0.34 * open + 0.35 * pow(near, 12.0) * (1.0 - cloud));
    s.colour = mix(s.colour, white, cloud * 0.92);
#endif
}
