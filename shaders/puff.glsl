// Dust, smoke, mist: soft and ragged, lit by the sky and the sun behind it.
look  blended unlit speck shadowless two_sided
void surface(inout Surface s) {
    vec2 at = uv - 0.5;
    float r = length(at) * 2.0, ragged = texture(noise, uv * 0.35 + fract(own.xy + home.xz * 0.13)).r;
    s.alpha *= band(1.0, 0.15, r + (ragged - 0.5) * 0.7);
    vec3 light = mix(ground_light.rgb, sky_rim.rgb, 0.5 + 0.5 * (1.0 - uv.y)) + sun_light.rgb * (0.16 + 0.25 * pow(max(dot(sight, sun_way.xyz), 0.0), 6.0));
    s.colour *= light;
}
