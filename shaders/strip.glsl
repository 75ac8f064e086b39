// A strip of light through points: hot in its middle, flowing along.
look  strip added unlit two_sided shadowless
value vec4 tint = 1 1 1 1
void surface(inout Surface s) {
    float across = 1.0 - abs(uv.y * 2.0 - 1.0), flow = texture(noise, vec2(uv.x * 0.9 - seconds * 0.5, uv.y * 0.25)).r;
    s.colour *= tint.rgb * (pow(across, 6.0) * 2.0 + across * flow * flow);
    s.alpha *= band(0.0, 0.25, uv.x) * band(1.0, 0.85, uv.x);
}
