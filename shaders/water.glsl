// Water: the sky in ripples, the bed showing through where it is shallow. Corner shading holds the depth: 1 is eight metres.
look  blended shadowless
value vec4 deep = 0.014 0.050 0.046 2.6     // colour, metres until the bed is gone
value vec4 land = 0.034 0.052 0.036 0.50    // what stands round it, mirrored; how high it reaches

void surface(inout Surface s) {
    // Three trains of ripples; from afar only the widest are left, or they would glitter.
    float far = length(seen);
    vec2 a = texture(noise, place.xz * 0.055 + seconds * vec2(0.011, 0.008)).rg - 0.5, b = texture(noise, place.zx * 0.19 - seconds * vec2(0.017, 0.012)).ba - 0.5;
    vec2 c = texture(noise, place.xz * 0.61 + seconds * vec2(-0.05, 0.043)).gr - 0.5;
    vec2 slope = a * 0.07 + b * 0.11 * band(160.0, 20.0, far) + c * 0.10 * band(45.0, 5.0, far);
    vec3 n = normalize(vec3(slope.x, 1.0, slope.y));
    float turned = 1.0 - max(dot(n, -sight), 0.0), mirror = 0.03 + 0.97 * pow(turned, 5.0);
    vec3 back = reflect(sight, n);
    back.y = abs(back.y);
    float depth = paint.a * 8.0;
    s.colour = vec3(0.0);
    s.normal = n, s.corner = 1.0, s.rough = 1.0;
    float spark = pow(max(dot(back, sun_way.xyz), 0.0), 420.0);
    float foam = band(0.16, 0.0, depth + (a.x + b.y) * 0.35) * 0.22;
    vec3 body = deep.rgb * (sky_top.rgb + sky_rim.rgb * 0.4 + sun_light.rgb * 0.3);
    s.alpha = clamp(mix(1.0 - exp(-depth * 3.0 / deep.w), 1.0, mirror) + foam, 0.0, 1.0) * band(0.0, 0.05, depth);
    vec3 shore = mix(land.rgb * (sky_top.rgb + sky_rim.rgb + sun_light.rgb * 0.5), haze(back), 0.28);
    vec3 mirrored = mix(shore, sky(back), band(land.w * 0.5, land.w * 1.2, back.y));
    vec4 there = across(normalize(vec3(back.x, back.y * 0.9, back.z)), 90.0);          // firs and mountains stand on their heads in it
    mirrored = mix(mirrored, there.rgb, there.a * 0.9);
    s.glow = mix(body, mirrored, mirror) + sun_light.rgb * (spark * 5.0 + foam * 0.25);
}
