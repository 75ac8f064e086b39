// The light of a hacker's gloves: it throbs; the second pair's runs through all colours.
look unlit shadowless
value vec4 tint = 1 1 1 0              // w: the pair's number
void surface(inout Surface s) {
    vec3 c = tint.w == 1.0 ? mix(vec3(1), clamp(abs(mod(seconds * 1.5 + vec3(0, 4, 2), 6.0) - 3.0) - 1.0, 0.0, 1.0), 0.8) : tint.rgb;
    s.colour = c * c * (tint.w > 2.0 ? 2.6 : 1.3) * (0.75 + 0.25 * sin(seconds * 9.0 + tint.w));
}
