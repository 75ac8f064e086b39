// What is cut into a weapon, along its blade: a rune's signs burn in its middle, a chip's lines run beside them to the point.
look  added unlit shadowless two_sided
value vec3  along = 0 1 0              // the weapon's own axes: from the grip to the point, and across the blade
value vec3  across = 1 0 0
value float reach = 1                  // metres from the grip to the point
value vec4  rune = 0 0 0 0             // light; w: 0 signs, 1 moons, 2 suns, 3 the sparks of a beginner's
value vec4  chip = 0 0 0 0             // light; w: 1 with one

float line(vec2 p, vec2 a, vec2 b) {
    vec2 way = b - a;
    return length(p - a - way * clamp(dot(p - a, way) / dot(way, way), 0.0, 1.0));
}
/// How near a sign is: a line with two or three strokes, each cell its own.
float stave(vec2 p, float cell) {
    float a = scatter(vec2(cell, 1.7)), b = scatter(vec2(cell, 5.3)), side = a < 0.5 ? -1.0 : 1.0;
    float d = line(p, vec2(0.0, -0.34), vec2(0.0, 0.34));
    d = min(d, line(p, vec2(0.0, 0.30 - 0.3 * b), vec2(0.24 * side, 0.10 - 0.3 * b)));
    d = min(d, line(p, vec2(0.0, 0.02 - 0.2 * a), vec2((b < 0.5 ? -0.24 : 0.24) * side, 0.20 - 0.2 * a)));
    return b > 0.6 ? min(d, line(p, vec2(-0.2, -0.3), vec2(0.2, -0.2))) : d;
}
float shape(vec2 p, float cell) {
    if (rune.w == 1.0) return max(length(p) - 0.27, 0.24 - length(p - vec2(0.13, 0.05)));
    if (rune.w == 2.0) return min(abs(length(p) - 0.13), max(abs(length(p) - 0.28) - 0.07, 0.28 * abs(sin(4.0 * atan(p.x, p.y)))));
    return stave(p, cell);
}

void surface(inout Surface s) {
    float size = reach * 0.115, up = dot(rest, along), side = dot(rest, across), part = up / reach;
    float on = band(0.13, 0.2, part) * band(0.97, 0.9, part);
    vec3 light = vec3(0.0);
    if (dot(rune.rgb, vec3(1)) > 0.0) {
        float cell = floor(up / size), d = shape(vec2(side / size, fract(up / size) - 0.5), cell);
        float breath = 0.75 + 0.25 * sin(2.4 * seconds - 1.3 * cell), cut = rune.w == 3.0 ? step(0.55, scatter(vec2(cell, 9.1))) : 1.0;
        light += rune.rgb * cut * breath * (1.5 * band(0.07, 0.02, d) + 0.35 * band(0.28, 0.0, d));
    }
    if (chip.w > 0.0) {
        float row = up / size * 1.5, cell = floor(row), bend = 0.34 + 0.1 * step(0.5, scatter(vec2(cell, 2.0))), x = abs(side) / size;
        float wire = band(0.05, 0.02, abs(x - bend)) + band(0.10, 0.06, length(vec2(x - bend, fract(row) - 0.5))) * step(0.6, scatter(vec2(cell, 7.0)));
        float runs = band(0.25, 0.0, abs(fract(part * 1.5 - seconds * 0.55) - 0.5));
        light += chip.rgb * wire * (0.45 + 1.6 * runs);
    }
    s.colour = light * on;
}
