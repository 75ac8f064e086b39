// Brings hollows, bounced light and beams to the picture of solid things: its colour × (1 - alpha) + this one.
look whole
picture hollow
picture beam

void surface(inout Surface s) {
    ivec2 here = ivec2(gl_FragCoord.xy), low = (here - 1) / 2, most = textureSize(depths, 0) / 2 - 1;
    float d = texelFetch(depths, here, 0).r, far = away(d), sharp = far * far / lens.x / (0.10 + 0.02 * far), all = 0.0;
    vec4 corner = vec4(0.0), air = vec4(0.0);
    for (int i = 0; i < 4; i++) {
        ivec2 at = min(low + ivec2(i & 1, i >> 1), most);
        vec2 near = 1.0 - abs(vec2(here) - vec2(at * 2) - 1.0) * 0.5;
        float share = max(near.x, 0.05) * max(near.y, 0.05) * (0.001 + max(1.0 - abs(texelFetch(depths, at * 2, 0).r - d) * sharp, 0.0));
        all += share;
#if HAS_hollow
        corner += texelFetch(hollow, at, 0) * share;
#endif
#if HAS_beam
        air += texelFetch(beam, at, 0) * share;
#endif
    }
    s.colour = vec3(0.0);
#if HAS_hollow
    corner /= all;
    vec4 c = texelFetch(behind, here, 0);            // alpha: the sky's share in it; leaves and what fades can't tell theirs
    vec3 sky_part = c.rgb * (c.a > 0.97 ? 0.5 : c.a);
    s.colour = sky_part * (corner.a - 1.0) + sky_part / max(skylight(vec3(0.0, 0.3, 0.0)), 1e-4) * corner.rgb * beams.w;
#endif
#if HAS_beam
    air /= all;
    s.colour = s.colour * air.a + air.rgb, s.alpha = 1.0 - air.a;
#else
    s.alpha = 0.0;
#endif
}
