// Sky: the air's own colours, a sun or moon, stars, and clouds that shine where the sun comes through.
look unlit unfogged last two_sided shadowless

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
    s.colour += clock.y * band(0.16, 0.0, length(in_cell)) * band(0.90, 1.0, size) * 0.8 * band(0.05, 0.4, high);
    s.colour += sun_light.rgb * (band(0.99962, 0.99978, near) * 14.0 + 0.6 * pow(near, 900.0));
    vec2 at = sight.xz / (high + 0.20) * 0.15 + vec2(0.9, 0.1) + seconds * 0.0005;
    float thick = thickness(at), ahead = thickness(at + sun_way.xz * 0.014);
    float cloud = band(1.0 - clock.z, 1.16 - clock.z, thick) * band(0.02, 0.14, high);
    float open = clamp(0.55 + (thick - ahead) * 5.0, 0.0, 1.0) * band(1.75 - clock.z, 0.95 - clock.z, thick);
    vec3 white = mix(sky_rim.rgb, sky_top.rgb, 0.4) * 0.8 + sun_light.rgb * (0.34 * open + 0.35 * pow(near, 12.0) * (1.0 - cloud));
    s.colour = mix(s.colour, white, cloud * 0.92);
}
