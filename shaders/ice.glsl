// Clear ice with flat sides: what stands in it is seen, bright are its edges and cracks.
look  blended deep
value vec4 tint = 0.30 0.62 0.95 0.42
void surface(inout Surface s) {
    vec3 side = normalize(cross(dFdx(seen), dFdy(seen)));
    s.normal = dot(side, seen) > 0.0 ? -side : side;
    float crack = texture(noise, rest.xy * 0.7 + rest.z * 0.3).r, turned_away = 1.0 - abs(dot(side, normalize(seen))), rim = turned_away * turned_away;
    s.colour = tint.rgb * (0.55 + 0.5 * crack);
    s.rough = 0.12;
    s.glow = vec3(0.25, 0.55, 0.9) * (0.10 + 0.5 * rim + 0.25 * crack * crack);
    s.alpha = clamp(tint.a * (0.6 + 0.6 * crack) + 0.45 * rim, 0.0, 0.95);
}
