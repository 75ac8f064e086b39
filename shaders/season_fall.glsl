// What a season lets fall or fly about the eye: snow, leaves, petals, motes, fireflies. All of one kind are one shape, whose squares stand
// scattered in a box; who leaves it on one side comes in on the other, so they go with the eye and stay where they are in the land.
look    blended unlit shadowless two_sided
value   vec4 wind =  0.3 -1.0 0.1 0.4      // metres a second, and by how many metres it sways
value   vec4 room = 26 12 26 0.03          // the box; a: half the size of one
value   vec4 tint = 1 1 1 1
value   vec4 other = 1 1 1 1               // some of them are between both colours
value   float sort = 0                     // 0: soft and round; 1: a leaf that tumbles; 2: light that comes and goes
value   float share = 1                    // how many of them there are
void shape(inout Vertex v) {
    float one = in_colour.r, two = in_colour.g, t = seconds * (0.75 + 0.5 * one);
    vec3 at = v.rest + wind.xyz * t + wind.w * vec3(sin(t * 1.3 + one * 40.0), 0.35 * sin(t * 0.9 + two * 40.0), cos(t * 1.1 + two * 50.0));
    at = (fract((at - home) / room.xyz + 0.5) - 0.5) * room.xyz;
    vec2 corner = (v.uv - 0.5) * 2.0 * room.w * (0.6 + 0.8 * two) * step(one, share);
    v.seen = home - eye.xyz + at;
    if (sort == 1.0) {
        float a = t * (1.1 + two) + one * 30.0, b = t * 1.7 + two * 30.0;
        v.seen += vec3(cos(a), 0.25 * sin(b), sin(a)) * corner.x + vec3(-sin(a) * sin(b), cos(b), cos(a) * sin(b)) * corner.y;
    } else v.seen += right.xyz * corner.x + up.xyz * corner.y;
    v.normal = vec3(one, two, 0.0);
}
void surface(inout Surface s) {
    float one = facing.x, two = facing.y, far = length(seen);
    vec2 at = uv * 2.0 - 1.0;
    vec3 light = sky_rim.rgb * 0.55 + sky_top.rgb * 0.2 + sun_light.rgb * 0.28;
    s.colour = mix(tint.rgb, other.rgb, two);
    if (sort == 1.0) {
        float wide = 0.62 * (1.0 - at.y * at.y) * (1.0 - 0.35 * at.y);      // pointed at both ends, and broader at its foot
        s.alpha = tint.a * step(abs(at.x), wide);
        s.colour *= light * (0.75 + 0.35 * one) * (1.0 - 0.35 * band(0.10, 0.02, abs(at.x)));
    } else {
        float r = length(at);
        s.alpha = tint.a * band(1.0, 0.25, r);
        if (sort == 2.0) s.alpha = tint.a * (band(0.30, 0.0, r) + 0.18 * band(1.0, 0.0, r)) * band(-0.1, 0.7, sin(seconds * (0.7 + 0.6 * two) + one * 40.0));
        else s.colour *= light;
    }
    s.alpha *= band(1.2, 3.5, far) * band(0.5, 0.38, length((place - home).xz) / room.x);
}
