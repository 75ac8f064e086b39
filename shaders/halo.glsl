// Things made of light: seen by their edges.
look  added unlit shadowless
each  float body   // how much shines where it faces the eye
void surface(inout Surface s) {
    float film = texture(noise, rest.xy * 0.5 + rest.z * 0.3 + seconds * 0.05).r;
    s.colour *= 0.05 + body + 1.3 * pow(edge, 2.4) + 0.16 * film;
    s.colour *= steady;
}
