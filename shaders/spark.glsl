// A soft grain of light.
look  added unlit speck shadowless two_sided
value vec4 tint = 1 1 1 1
void surface(inout Surface s) {
    float r = length(uv - 0.5) * 2.0;
    s.colour *= tint.rgb;
    s.alpha *= band(1.0, 0.0, r) * band(1.0, 0.0, r);
}
