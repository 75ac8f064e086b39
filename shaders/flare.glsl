// A flash: a soft disc with a hot heart, and the rays of a star.
look  added unlit speck shadowless two_sided
each  float rays
each  float turned
each  float above       // the ground, in halves of its size: there it ends softly
void surface(inout Surface s) {
    vec2 p = uv * 2.0 - 1.0;
    float r = length(p), soft = max(1.0 - r, 0.0), a = atan(p.y, p.x) + turned;
    float star = pow(abs(cos(a * 2.0)), 90.0) + 0.6 * pow(abs(cos(a * 3.0 + 0.7)), 140.0);
    s.colour *= pow(soft, 2.2) + 0.6 * pow(soft, 8.0) + rays * star * soft * soft * 1.6;
    s.colour *= steady * band(-above, min(0.5 - above, 0.0), rest.y * 2.0);
}
