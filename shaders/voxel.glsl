// A cube that programs are made of: a dark heart, and edges of light.
look  unlit shadowless
each  vec4 rim
void surface(inout Surface s) {
    vec3 p = abs(rest);
    float middle = max(min(p.x, p.y), min(max(p.x, p.y), p.z));    // near a half only along an edge
    float scan = fract(6.0 * rest.y + 3.0 * seconds) < 0.5 ? 0.7 : 1.0;
    s.colour = mix(s.colour * scan, rim.rgb * 2.2, band(0.36, 0.46, middle)) * steady;
}
