// A sky from a picture that goes all round.
look    unlit unfogged last two_sided shadowless
value   vec4 light = 1 0 0 0               // brightness; turned by so many turns; how far the haze reaches up
picture all

void shape(inout Vertex v) { v.seen = v.rest * 1000.0; }
void surface(inout Surface s) {
    vec2 at = vec2(atan(sight.x, sight.z) / 6.2831853 + 0.5 + light.y, acos(clamp(sight.y, -1.0, 1.0)) / 3.1415927);
    s.colour = mix(textureLod(all, at, 0.0).rgb * light.x, haze(sight), exp(-max(sight.y, 0.0) * 9.0) * light.z);
}
