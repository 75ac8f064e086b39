// A dome of stained glass: it is set piece by piece, cracks where blows meet it, and falls apart.
look  blended unlit two_sided shadowless
each  float built     // pieces up to this number are in place
each  float gone      // and those below this one have fallen out
each  float blows     // where six of them stand in the table: from where, and how fresh

float star(vec3 at, vec4 blow) {
    float wide = acos(clamp(dot(at, blow.xyz), -1.0, 1.0));
    if (blow.w <= 0.0 || wide > 0.9) return 0.0;
    vec3 across = normalize(cross(blow.xyz, vec3(0.0, 1.0, 0.3))), out_to = normalize(at - blow.xyz * dot(at, blow.xyz) + 0.0001);
    float turn = atan(dot(out_to, cross(blow.xyz, across)), dot(out_to, across));
    float rays = abs(fract(turn * 1.1140846 + 0.08 * sin(9.0 * wide)) - 0.5), rings = abs(fract(5.0 * wide) - 0.5);
    return (band(0.05, 0.0, rays) + (wide > 0.6 ? 0.0 : band(0.03, 0.0, rings))) * (1.0 - wide / 0.9) * blow.w;
}

void surface(inout Surface s) {
    vec3 at = normalize(rest);
    float down = acos(clamp(at.y, -1.0, 1.0)) * 2.5464791, ring = floor(down);     // four rings from its top to the ground
    if (ring > 3.5) discard;
    float many = 5.0 + 3.0 * ring, round = (atan(at.x, at.z) / 6.2831853 + 0.5) * many + 0.5 * mod(ring, 2.0);
    vec2 pane = vec2(fract(round), down - ring), metres = vec2(6.2831853 * sin(acos(at.y)) / many, 0.393);
    vec2 from_middle = abs(pane - 0.5) * 2.0;
    float heart = from_middle.x + from_middle.y - 0.85;                            // a diamond in each pane
    vec2 piece = vec2(mod(floor(round), many) + (heart < 0.0 ? 40.0 : 0.0), ring);
    vec2 rim = min(pane, 1.0 - pane) * metres;
    float lead = band(0.026, 0.014, min(min(rim.x, rim.y), abs(heart) * 0.11));
    float which = scatter(piece + 3.0), number = 0.02 + 0.98 * mix(scatter(piece), 1.0 - down / 4.0, 0.5);
    if (number > built || number < gone) discard;
    vec3 glass = which < 0.34 ? vec3(0.05, 0.22, 1.0) : which < 0.60 ? vec3(0.35, 0.70, 1.0) : which < 0.78 ? vec3(1.0, 0.55, 0.12) : which < 0.90 ? vec3(0.75, 0.04, 0.10) : vec3(0.10, 0.65, 0.40);
    float crack = 0.0, far = edge * edge, fresh = built < 1.01 ? band(built - 0.10, built, number) : 0.0;
    for (int i = 0; i < 6; i++) crack = max(crack, blows > 0.5 ? star(at, cell(int(blows) + i)) : 0.0);
    s.colour = mix(glass * (0.9 + 0.9 * far) + vec3(1.0, 0.95, 0.8) * fresh * 1.5 + crack, vec3(0.02, 0.02, 0.025), lead * (1.0 - crack));
    s.colour *= steady;
    s.alpha *= (gl_FrontFacing ? 1.0 : 0.35) * mix(clamp(0.22 + 0.40 * far + crack + 0.5 * fresh, 0.0, 1.0), 0.55, lead * (1.0 - crack));
}
