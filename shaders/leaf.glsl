// Trees and what grows under them: the wind moves them, the sun shines through. A tree far away is a picture of it (`bumps` tells
// which way each spot faces): it turns to the eye, shows that one of its eight sides, and is lit like the tree itself.
look    two_sided
value   vec4 tint = 1 1 1 1
value   vec4 matter = 0.9 0 0.4 0          // roughness, metal, alpha under which nothing is drawn
value   float through = 0.35               // how much light comes through from behind
value   vec4 wind = 0.14 8 0.05 0          // metres it moves at full height, full height, metres that boughs move at a metre's length
value   float lift = 0                     // 1: lit like the ground it stands on
shared  vec4 season                        // snow, autumn, spring, summer
each    float turn                         // which way it stands
each    float dry                          // 1: hardly a needle left
each    float snow                         // that lies on it in every season
each    float gold                         // how much autumn turns its leaves, and winter takes them
picture color
picture bumps
picture twigs                              // what is left of `color` where winter has taken the leaves

void shape(inout Vertex v) {
    float high = clamp(v.rest.y / wind.y, 0.0, 1.2), one = scatter(floor(home.xz * 8.0));
    // Gusts run over the land; each tree swings in them at its own pace, its boughs a little later.
    vec2 gust = textureLod(noise, home.xz * 0.004 + seconds * vec2(0.013, 0.008), 0.0).rg - 0.3;
    float pace = seconds * (1.3 + 0.6 * one) + one * 40.0, strong = 0.35 + 1.6 * max(gust.x, 0.0);
    v.normal = mix(normalize(v.normal), vec3(0.0, 1.0, 0.0), lift);
    v.seen.xz += (gust * 1.6 + vec2(0.35, 0.2) * sin(pace) * strong) * wind.x * high * high;
#if HAS_bumps
    // The sun, too, looks at the side that faces it.
#ifdef DEPTH
    vec3 away = sun_way.xyz;
#else
    vec3 away = eye.xyz - home;
#endif
    v.rest.x = (atan(away.x, away.z) - turn) * 1.2732395 + 16.0;
#else
    float out_there = min(length(v.rest.xz), 3.0) * clamp(v.rest.y, 0.0, 1.0);
    v.seen.y += sin(pace * 1.9 + v.rest.y * 2.3 + atan(v.rest.x, v.rest.z) * 2.0) * strong * wind.z * out_there;
    v.seen.xz += sin(pace * 4.7 + v.rest.zx * 5.0) * strong * wind.z * 0.35 * out_there;
#endif
}

#if HAS_bumps
// A side's place on the sheet of four by two.
vec2 on_sheet(float side) { return (vec2(clamp(uv.x, 0.01, 0.99), uv.y) + vec2(mod(side, 4.0), floor(mod(side, 8.0) / 4.0))) / vec2(4.0, 2.0); }
#endif

#if defined(OPENS) || defined(FADES)
// How far boughs have parted here, as they stand before whom the eye follows: widely near the eye, so that one sees his fight from within
// a fir, and just round him where he stands in one. What grows at his feet stays.
float parted() {
    float far = length(followed.xyz), before = far - dot(seen, followed.xyz) / far;
    vec3 aside = seen - followed.xyz * (1.0 - before / far);
    float high = dot(aside, up.xyz), wide = followed.w * mix(1.3, 2.6, band(0.0, 3.0, before));
    return band(1.35 * wide, wide, length(vec2(dot(aside, right.xyz), high < 0.0 ? high * 1.25 : high))) * band(0.0, 0.5, before);
}
#endif

void surface(inout Surface s) {
#if defined(OPENS) || defined(FADES)
    if (followed.w > 0.0 && grain() < parted()) discard;
#endif
    s.alpha = 1.0;
#if HAS_bumps
    float left = floor(rest.x), share = band(0.1, 0.9, rest.x - left);
    vec2 a = on_sheet(left), b = on_sheet(left + 1.0);
    vec4 c = mix(texture(color, a), texture(color, b), share);
#ifndef DEPTH
    vec3 n = mix(texture(bumps, a).xyz, texture(bumps, b).xyz, share) * 2.0 - 1.0;
    float si = sin(turn), co = cos(turn);
    s.normal = normalize(vec3(n.x * co + n.z * si, n.y, n.z * co - n.x * si));
#endif
#else
    if (!gl_FrontFacing) s.normal = -s.normal;                // a crown is lit as one body, whichever side of a twig one sees
#if HAS_twigs
    if (scatter(floor(vec2(atan(rest.x, rest.z) * 2.2, rest.y * 2.6)) + floor(home.xz)) < season.x * gold) {  // a bough after the other
        vec4 left = texture(twigs, uv);
        s.alpha = left.a - matter.z + 0.5;
#ifndef DEPTH
        s.colour = left.rgb * (0.35 + 0.65 * min(bright(s.colour), 1.0));  // inside it stays darker
        s.normal = normalize(s.normal + vec3(0.0, 0.8, 0.0));              // snow lies on top of them
        s.rough = matter.x, s.leaf = through;
#endif
        return;
    }
#endif
#if HAS_color
    vec4 c = texture(color, uv);
#else
    vec4 c = vec4(1.0);
#endif
#endif
    // What has withered, and in winter what sheds its leaves, loses whole boughs, and all of its fruits.
#if HAS_bumps && defined(DEPTH)
    float bare = dry;                                          // holes as large as these grains would make a mosaic of its shadow
#else
    float bare = max(dry, season.x * gold);
#endif
    float green = band(0.7, 0.95, s.colour.g / max(s.colour.r, 1e-4));
    if (bare > 0.0) {
#if HAS_bumps
        // Of a far picture only leaves go, in grains as fine as twigs: its trunk stays.
        vec2 bough = vec2(uv.x * 70.0, rest.y * 11.0);
        float leafy = band(0.98, 1.08, c.g / max(c.r, 0.001));
#else
        vec2 bough = vec2(atan(rest.x, rest.z) * 2.2, rest.y * 2.6);
        float leafy = mix(1.34, 1.0, green);
#endif
        c.a *= step(scatter(floor(bough) + floor(home.xz)), 1.0 - 0.75 * bare * leafy);
    }
    s.alpha = c.a - matter.z + 0.5;
#ifndef DEPTH
    s.colour *= c.rgb * tint.rgb;
    float light = bright(s.colour);
    s.colour = mix(s.colour, light * mix(vec3(1.70, 1.10, 0.38), vec3(1.65, 0.72, 0.28), scatter(home.zx + floor(rest.xy * 9.0))), season.y * gold * 0.8 * green);
    s.colour = mix(s.colour, light * vec3(1.25, 0.95, 0.75), bare * 0.9);
    float white = max(snow, season.x);
    if (white > 0.0) {                                        // it lies on what looks up; between the boughs it stays dark
        float open = bright(c.rgb * paint.rgb);
        s.colour = mix(s.colour, vec3(0.50, 0.56, 0.66) * (0.5 + 4.0 * open), white * (0.92 - 0.7 * bare) * band(0.03, 0.22, open * (0.5 + s.normal.y)));
    }
    s.rough = matter.x, s.leaf = through;
#endif
}
