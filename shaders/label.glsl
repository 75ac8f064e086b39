// Words in the world: a picture that a canvas has drawn, turned to the eye.
look    blended unlit unfogged facing shadowless two_sided
value   vec4 tint = 1 1 1 1
picture words
void surface(inout Surface s) {
    vec4 c = texture(words, uv);                          // its alpha is multiplied in
    s.colour *= tint.rgb * c.rgb / max(c.a, 0.001);
    s.alpha *= tint.a * c.a;
}
