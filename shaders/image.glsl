// The image of somebody, in light: what turns away from the eye shines, and a little of his folds.
look  added unlit shadowless
each  vec4 light
void surface(inout Surface s) {
    s.colour = light.rgb * (0.04 + 0.10 * bright(s.colour) + 1.5 * edge * edge);
    s.alpha = light.a;
    s.colour *= steady;
}
