// Flames and coloured mist: soft, ragged, with a light of their own.
look  blended unlit speck shadowless two_sided
void surface(inout Surface s) {
    vec2 at = uv - 0.5;
    float r = length(at) * 2.0, ragged = texture(noise, uv * 0.4 + fract(home.xz * 0.37) - vec2(0.0, seconds * 0.35)).r;
    s.alpha *= band(1.0, 0.1, r + (ragged - 0.5) * 1.1) * band(1.0, 0.65, r);
    s.colour *= 0.7 + 0.7 * ragged;
    s.colour *= steady;
}
