// Lightning and beams: a white-hot thread in a coat of its colour.
look  added unlit two_sided shadowless strip
void surface(inout Surface s) {
    float near = 1.0 - abs(uv.y * 2.0 - 1.0), flow = texture(noise, vec2(uv.x * 1.3 - seconds * 1.1, uv.y * 0.2)).r;
    s.colour = s.colour * near * near * (0.5 + 0.9 * flow) + mix(s.colour, vec3(bright(s.colour)), 0.55) * pow(near, 7.0) * 2.4;
    s.alpha *= 0.7 + 0.3 * sin(uv.x * 3.1415927);
    s.colour *= steady;
}
