// Rock hewn open under a mountain: lamps light it, and the little day that falls in at the mouths. No sun comes here.
look    unlit shadowless
each    vec2 day                           // how much of it reaches the piece's two ends
value   vec4 tint = 1 1 1 1
value   vec4 matter = 1 0 0 0              // roughness
picture color
picture matter_map
picture bumps

void surface(inout Surface s) {
    vec3 colour = s.colour * tint.rgb, n = s.normal;
#if HAS_color
    colour *= texture(color, uv).rgb;
#endif
#if HAS_bumps
    n = bumped(n, texture(bumps, uv).rgb, uv, 1.0);
#endif
    float moist = band(0.50, 0.70, texture(noise, place.xz * 0.07 + place.y * 0.05).r), open = mix(day.x, day.y, clamp(rest.x / 6.0 + 0.5, 0.0, 1.0));
    vec4 shine;
    vec3 lamps = lamplight(n, shine);
    vec3 around = mix(ground_light.rgb, sky_rim.rgb, 0.5 + 0.3 * n.y) * (0.045 + 0.75 * open);
    s.colour = colour * (1.0 - 0.35 * moist) * (lamps + around);
    if (shine.w > 0.001) s.colour += lamps * (pow(max(dot(n, normalize(shine.xyz / shine.w - sight)), 0.0), 40.0) * (0.05 + 0.8 * moist * max(n.y, 0.0)) * polished);
}
