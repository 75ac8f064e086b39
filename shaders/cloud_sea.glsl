// Clouds from above, as far as one sees: they heave, the moon lights their crests, and lightning runs under them.
look  shadowless unlit
value vec4 tint = 0.62 0.72 0.95 1
value vec4 high = 13 0 0 0                 // metres from trough to crest
value vec4 bolt = 0 0 0 0                  // where lightning stands under them (x, z), and how bright it is
float heave(vec2 p) {
    vec2 drift = seconds * vec2(0.0016, 0.0007);
    return textureLod(noise, p * 0.0031 + drift, 0.0).r * 0.62 + textureLod(noise, p * 0.0115 - drift * 2.0, 0.0).g * 0.28 + textureLod(noise, p * 0.034 + drift * 4.0, 0.0).b * 0.10;
}
void shape(inout Vertex v) {
    vec2 p = v.seen.xz + eye.xz;
    v.seen.y += (heave(p) - 0.5) * high.x;
}
void surface(inout Surface s) {
    vec2 p = place.xz;
    float here = heave(p), fine = texture(noise, p * 0.11 + seconds * 0.004).g;
    vec3 n = normalize(vec3(here - heave(p + vec2(3.0, 0.0)), 0.16, here - heave(p + vec2(0.0, 3.0))) * vec3(1.0, 1.0, 1.0));
    float moonlit = band(-0.25, 0.95, dot(n, sun_way.xyz) + (fine - 0.5) * 0.25), crest = band(0.36, 0.66, here);
    float flash = bolt.z * exp(-distance(p, bolt.xy) * 0.022);
    s.colour = tint.rgb * (mix(sky_top.rgb, sky_rim.rgb, 0.6) * (0.35 + 0.9 * crest) + sun_light.rgb * moonlit * (0.12 + 0.75 * crest)) + vec3(0.35, 0.55, 1.0) * flash * (1.3 - 0.8 * crest);
}
