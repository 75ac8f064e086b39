// Clouds from above, as far as one sees: they heave, the moon lights their crests, and lightning runs under them.
look  shadowless unlit
value vec4 tint = 0.62 0.72 0.95 1
value vec4 high = 20 0 0 0                 // metres from trough to crest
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
    float here = heave(p), far = length(seen), fine = texture(noise, p * 0.045 + seconds * 0.003).g * 0.6 + texture(noise, p * 0.13 - seconds * 0.004).b * 0.4;
    vec2 slope = vec2(here - heave(p + vec2(5.0, 0.0)), here - heave(p + vec2(0.0, 5.0))) * 9.0;
    float crest = clamp((here + (fine - 0.5) * 0.16 - 0.20) * 2.4, 0.0, 1.0), moonlit = clamp(0.55 + dot(slope, sun_way.xz) + (fine - 0.5) * 0.5, 0.0, 1.0);
    vec3 shade = mix(sky_top.rgb * 1.5 + sky_rim.rgb * 0.5, sky_rim.rgb * 1.6, crest);
    float flash = bolt.z * exp(-distance(p, bolt.xy) * 0.022);
    s.colour = tint.rgb * (shade + sun_light.rgb * (0.04 + 0.30 * crest * moonlit)) + vec3(0.35, 0.55, 1.0) * flash * (1.3 - 0.8 * crest);
    s.colour = mix(s.colour, haze(sight), band(150.0, 800.0, far) * 0.75);
}
