// Smooths what was drawn at half size: the mean of 4 × 4 pixels that lie on the same face.
look whole
picture rough

void surface(inout Surface s) {
    ivec2 here = ivec2(gl_FragCoord.xy), most = textureSize(rough, 0) - 1;
    float d = texelFetch(depths, here * 2, 0).r;
    // Depths of a plane grow evenly over the picture.
    vec4 side = vec4(d - texelFetch(depths, max(here - ivec2(1, 0), 0) * 2, 0).r, texelFetch(depths, min(here + ivec2(1, 0), most) * 2, 0).r - d,
                     d - texelFetch(depths, max(here - ivec2(0, 1), 0) * 2, 0).r, texelFetch(depths, min(here + ivec2(0, 1), most) * 2, 0).r - d);
    vec2 rise = vec2(abs(side.x) < abs(side.y) ? side.x : side.y, abs(side.z) < abs(side.w) ? side.z : side.w);
    float far = away(d), sharp = far * far / lens.x / (0.15 + 0.02 * far);
    vec4 sum = vec4(0.0);
    float all = 0.0;
    for (int y = -1; y < 3; y++)
        for (int x = -1; x < 3; x++) {
            ivec2 at = clamp(here + ivec2(x, y), ivec2(0), most);
            float alike = max(1.0 - abs(texelFetch(depths, at * 2, 0).r - d - dot(rise, vec2(x, y))) * sharp, x == 0 && y == 0 ? 1.0 : 0.0);
            sum += texelFetch(rough, at, 0) * alike, all += alike;
        }
    sum /= all;
    s.colour = sum.rgb, s.alpha = sum.a;
}
