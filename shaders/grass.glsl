// Blades that bend in the wind, lit like the ground on which they stand.
look    two_sided shadowless
value   vec4 fade = 18 29 0 0                 // metres over which tufts sink into the ground
value   vec3 root = 0.040 0.070 0.018
value   vec3 tip = 0.118 0.165 0.046

void shape(inout Vertex v) {
    float up_there = v.uv.y, far = length(v.seen);
    vec2 at = v.seen.xz + eye.xz;
    vec2 gust = textureLod(noise, at * 0.011 - seconds * vec2(0.030, 0.018), 0.0).rg - 0.42;
    float bend = up_there * up_there;
    v.seen.xz += (gust * 0.5 + 0.035 * sin(seconds * 2.6 + at.yx * 2.3)) * bend;
    v.seen.y -= bend * dot(gust, gust) * 0.3 + (1.0 - band(fade.y, fade.x, far)) * 0.6;
    v.normal = normalize(vec3(0.0, 1.0, 0.0) + 0.25 * normalize(v.normal));
}

void surface(inout Surface s) {
    float t = uv.y;
    s.colour *= mix(root, tip, t * (0.6 + 0.4 * t));
    s.normal = vec3(s.normal.x, abs(s.normal.y), s.normal.z);
    s.corner = 0.35 + 0.65 * t;
    s.leaf = 0.45 * t;
    s.rough = 0.8;
}
