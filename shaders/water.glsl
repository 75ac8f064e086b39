// Water: the sky in ripples, the bed showing through where it is shallow. Corner shading holds the depth: 1 is eight metres.
look  blended shadowless
value vec4 deep = 0.010 0.045 0.050 3.0     // colour, metres until the bed is gone
value vec4 land = 0.030 0.055 0.030 0.24    // what stands round it, mirrored; how high it reaches

void surface(inout Surface s) {
    vec2 a = texture(noise, place.xz * 0.060 + seconds * vec2(0.012, 0.009)).rg, b = texture(noise, place.zx * 0.17 - seconds * vec2(0.016, 0.011)).ba;
    vec3 n = normalize(vec3((a.x + b.x - 1.0) * 0.16, 1.0, (a.y + b.y - 1.0) * 0.16));
    float turned = 1.0 - max(dot(n, -sight), 0.0), mirror = 0.03 + 0.97 * pow(turned, 5.0);
    vec3 back = reflect(sight, n);
    back.y = abs(back.y);
    float depth = paint.a * 8.0;
    s.colour = vec3(0.0);
    s.normal = n, s.corner = 1.0, s.rough = 1.0;
    float spark = pow(max(dot(back, sun_way.xyz), 0.0), 350.0);
    float foam = band(0.10, 0.0, depth + (a.x - 0.5) * 0.3) * 0.25;
    vec3 body = deep.rgb * (sky_top.rgb + sun_light.rgb * 0.3);
    s.alpha = clamp(mix(1.0 - exp(-depth * 3.0 / deep.w), 1.0, mirror) + foam, 0.0, 1.0) * band(0.0, 0.05, depth);
    vec3 shore = mix(land.rgb * (sky_top.rgb + sky_rim.rgb + sun_light.rgb * 0.5), haze(back), 0.35);
    s.glow = mix(body, mix(shore, sky(back), band(land.w * 0.6, land.w, back.y)), mirror) + sun_light.rgb * (spark * 6.0 + foam * 0.3);
}
