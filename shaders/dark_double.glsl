// A double made of shadow: dark within, so that snow and sunlit stone show it, and light along its edges, so that the night does.
look  blended deep unlit shadowless
each  vec4 light
void surface(inout Surface s) {
    float rise = texture(noise, rest.xy * 0.8 + vec2(0.0, -seconds * 0.35)).r;
    s.colour = light.rgb * (0.02 + 0.06 * bright(s.colour)) + (light.rgb + 0.15) * (1.5 * pow(edge, 2.0) * steady);
    s.alpha = light.a * clamp(0.78 + 0.4 * edge + (rise - 0.5) * 0.7, 0.0, 0.96);
}
