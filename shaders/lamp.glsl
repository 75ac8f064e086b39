// Lantern panes and lit windows; they follow the hour, all at once.
value  vec4 tint = 1 1 1 1
shared vec4 hour                           // x: how brightly lamps burn
picture color
void surface(inout Surface s) {
    s.colour *= tint.rgb;
    s.rough = 0.25;
    s.glow = vec3(1.0, 0.62, 0.26) * hour.x * (4.5 + 0.5 * sin(seconds * 9.0 + place.x * 3.0 + place.z));
}
