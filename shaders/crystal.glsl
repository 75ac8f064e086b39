// Ice as it breaks out of the ground: dark and deep at its foot, white at its point, each side with a light of its own.
look  blended shadowless
void surface(inout Surface s) {
    float up = clamp(rest.y * 1.3 + 0.15, 0.0, 1.0), crack = texture(noise, rest.xy * 1.3 + rest.z * 0.8 + own.x).r;
    s.colour = mix(vec3(0.05, 0.22, 0.48), vec3(0.55, 0.85, 1.0), up * 0.7 + crack * 0.35);
    s.rough = 0.08;
    s.rim = 0.8;
    s.glow = vec3(0.10, 0.40, 0.75) * (0.12 + 0.55 * edge * edge + 0.5 * up * up * crack) * steady;
    s.alpha *= clamp(0.55 + 0.45 * edge + 0.25 * crack, 0.0, 0.97);
}
