// What grafted genes let grow: horns, fronds, wings, machines. Its ends sway, and the light in it breathes.
look  two_sided
value vec4  bought = 0 0 0 0           // a colour in place of its own; a: 1 with one
value vec3  shine = 1 1 1              // what becomes of its light
value float through = 0                // how much of the sun comes through it
value vec3  sway = 0 1 1               // metres that its ends move at a metre's length; how fast; how unlike each other they are
picture color
picture matter_map
picture light

void shape(inout Vertex v) {
    float far = length(v.rest);
    v.seen += normalize(v.normal) * (sway.x * far * far * sin(seconds * sway.y + sway.z * (floor(v.rest.x * 14.0) * 1.7 + v.rest.y * 2.0) + home.x * 2.0 + home.z));
}

void surface(inout Surface s) {
    vec3 m = texture(matter_map, uv).rgb, glow = texture(light, uv).rgb * shine * 2.5;
    s.colour *= texture(color, uv).rgb;
    s.rough = 0.85 * m.g + 0.08, s.metal = m.b;
    s.leaf = through;
    s.glow = glow * (0.75 + 0.25 * sin(seconds * 1.9 + rest.y * 9.0)) * steady;
    if (bought.a > 0.0) {
        float l = bright(s.colour);
        s.colour = bought.rgb * min(l * 2.6 + 0.03, 1.0);
        s.glow = bought.rgb * (max(glow.r, max(glow.g, glow.b)) + 0.25 * l) * steady;
    }
}
