// Linen, rugs and little flags that hang from a rope at their model's height 0: the lower, the more the wind moves them.
look    two_sided
value   vec4 tint = 1 1 1 1
value   vec4 matter = 0.95 0 0.5 0         // roughness, metal
value   float through = 0.25               // how much light comes through from behind
each    vec3 over                          // to the rope's other end: it goes with the house that either end hangs on
picture color

void shape(inout Vertex v) {
    float low = clamp(-v.rest.y, 0.0, 1.2);
    vec2 at = v.seen.xz + eye.xz;
    vec2 gust = textureLod(noise, at * 0.01 + seconds * vec2(0.021, 0.013), 0.0).rg - 0.35;
    vec2 push = (gust * 2.2 + 0.25 * sin(seconds * 2.6 + at.yx * 2.3)) * 0.34 * low;
    v.seen.xz += push;
    v.seen.y += dot(push, push) * 0.6;
}

void surface(inout Surface s) {
#ifndef DEPTH
    if (followed.w > 0.0) {
        float far = length(followed.xyz);                      // a rope of flags before the eye would hide whom it follows and half the square
        vec3 end = home - eye.xyz;
        if (grain() < max(band(far * 0.72, far * 0.62, length(seen)), max(opened_with(end), opened_with(end + over)))) discard;
    }
#endif
    s.colour *= tint.rgb;
#if HAS_color
    s.colour *= texture(color, uv).rgb;
#endif
    s.rough = matter.x, s.leaf = through;
}
