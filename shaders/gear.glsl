// What care and neglect have made of a thing that is worn: dirt and rust, polish, the colours of tempered steel; light of its forms
// and of its evolution.
look  blended two_sided shadowless
value float grime = 0
value float polish = 0
value float temper = 0
value float glint = 0
value vec3  shine = 0.93 0.96 1
value vec4  form = 0 0 0 0             // light along its edges, and how strong
value float runs = 0                   // the form's light flows
value vec4  evolved = 0 0 0 0          // light, and how strong
value vec2  streams = 0 0              // bands that run along it; light all over
value vec4  blade = 0 0 0 0            // a colour that its owner bought
picture color
picture matter_map

#ifdef DULL
const float moves = 0.0;               // weak chips leave out what glides and glints
#else
const float moves = 1.0;
#endif

void surface(inout Surface s) {
    float steel = texture(matter_map, uv).b;
    vec3 base = s.colour * texture(color, uv).rgb, light = vec3(0.0);
    vec4 cloud = texture(noise, rest.xy * 1.7 + rest.zy * 0.9);

    // Dirt gathers in corners and in spots, and on iron it is rust.
    float spots = band(0.66 - 0.30 * grime, 0.80 - 0.25 * grime, 0.6 * cloud.r + 0.4 * texture(noise, rest.xy * 6.1 + rest.zy * 4.3).g);
    float dirt = grime * clamp(0.18 + 0.75 * spots + 0.9 * (1.0 - paint.a), 0.0, 1.0);
    vec3 soil = mix(vec3(0.055, 0.042, 0.030), mix(vec3(0.10, 0.035, 0.012), vec3(0.20, 0.085, 0.025), cloud.g), steel);
    float coat = polish * mix(0.14, 0.62, steel);

    s.colour = mix(mix(base * 1.1, mix(base * 1.25, shine * bright(base) * 1.5, 0.45), steel), soil, dirt / max(dirt + coat, 0.001));
    s.rough = mix(mix(0.42, 0.16, steel), 0.95, dirt / max(dirt + coat, 0.001));
    s.metal = steel * coat / max(dirt + coat, 0.001);
    s.alpha = clamp(dirt + coat, 0.012, 0.95);

    float glides = band(0.10, 0.0, abs(fract(place.y * 0.55 + place.x * 0.23 - seconds * 0.22) - 0.5)) * moves;
    light += shine * (polish * glides * (0.03 + 0.20 * steel));
    light += mix(vec3(0.95, 0.52, 0.14), vec3(0.16, 0.30, 0.95), band(0.45, 0.85, edge)) * (temper * steel * edge * 0.75);
    vec3 grid = rest * 22.0, spot = fract(grid) - 0.5;       // now and then a point flashes
    vec2 cell = floor(grid.xy) + floor(grid.z) * 7.0;
    float when = fract(seconds * 0.3 + scatter(cell)), star = band(0.5, 0.0, length(spot)) + 0.6 * band(0.5, 0.0, abs(spot.x) + 6.0 * abs(spot.y));
    light += shine * (glint * moves * steel * step(0.94, scatter(cell + 3.7)) * band(0.06, 0.0, abs(when - 0.5)) * star * 2.5);

    float stream = 0.5 + 0.5 * sin(7.0 * place.y + 2.0 * place.x - 3.2 * seconds), pulse = 0.72 + 0.28 * sin(2.2 * seconds);
    stream *= stream, stream *= stream, stream *= stream;
    light += form.rgb * form.a * (pow(edge, 2.5) * 0.85 + runs * stream * 0.35);
    light += evolved.rgb * (evolved.a * (1.6 * pulse * edge * edge + 0.05) + 0.7 * streams.x * stream * (0.25 + edge) + 0.25 * streams.y * pulse);
    light += blade.rgb * blade.a * (0.22 + 0.9 * edge * edge) * (0.85 + 0.15 * sin(3.0 * seconds));
    s.glow = light / s.alpha;
}
