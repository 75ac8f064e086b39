// Cobbles trodden into the earth, which shows between them, and where they are missing. uv.x: metres from the rim of what is paved.
look    cut shadowless
value   vec4 light_stone = 0.215 0.190 0.160 0
value   vec4 dark_stone = 0.105 0.050 0.040 0
value   vec4 middle = 0 0 6.2 1.5             // of the square; how far from it a chain of diamonds is laid in dark stone, and how far that reaches to both sides
picture stones
picture bumps
void surface(inout Surface s) {
    vec2 p = place.xz;
    float worn = texture(noise, p * 0.043).b, fine = texture(noise, p * 0.21).g;
    vec3 c = texture(stones, p / 2.6).rgb;
    float body = band(0.20, 0.42, bright(c)), laid = uv.x + (worn - 0.5) * 1.6 + (fine - 0.5) * 0.9;
    s.alpha = body * band(0.0, 0.25, laid) * band(0.83, 0.76, worn * 0.7 + fine * 0.3);
#ifndef DEPTH
    vec2 d = p - middle.xy;
    float turn = fract(atan(d.y, d.x) * 1.9098593), side = 2.0 * abs(turn - 0.5), off = abs(length(d) - middle.z);
    float hem = 1.4 - min(abs(off - middle.w * side), off + 1.1 - 1.1 * side) / 0.32;
    float one = bright(texture(stones, p / 2.6 + vec2(0.31, 0.17)).rgb);
    s.colour = mix(light_stone.rgb, dark_stone.rgb, band(0.30, 0.55, hem)) * (0.45 + 0.9 * bright(c)) * (0.82 + 0.3 * one) * (0.75 + 0.5 * worn);
    s.colour = mix(s.colour, bright(s.colour) * vec3(0.80, 1.02, 0.50), 0.55 * band(0.55, 0.72, worn * 0.6 + fine * 0.4));      // moss where few walk
    s.normal = bumped(s.normal, texture(bumps, p / 2.6).rgb, p / 2.6, 0.9);
    s.rough = 0.72 - 0.2 * band(0.5, 2.5, uv.x);                                                                              // feet polish the middle
#endif
}
