// Water: clear over the stones at its rim, dark in its middle, still or running. The vertices tell how much of a river it is, how
// far from the shore (1 is 16 m) and how wild; uv how far along the river and aside; corner shading how deep.
look  blended unlit shadowless
value vec4 deep = 0.010 0.050 0.052 0.80     // colour of its depth, and how soon that hides the bed
value vec4 land = 0.034 0.052 0.036 0.50     // what stands round it, mirrored; how high it reaches
value vec4 glass = 0 0 0 0                   // how still it lies: then the sky is there twice
picture painted                              // its clouds

void surface(inout Surface s) {
    float far = length(seen), depth = paint.a * 5.0 - 1.0, river = paint.r, open = paint.g, wild = paint.b;
    // Wind ruffles a lake in patches; a river carries its ripples along. From afar only the widest are left, or they would glitter.
    float gust = texture(noise, place.xz * 0.0071 + seconds * vec2(0.0031, 0.0017)).b;
    bool runs = river + (gust - 0.5) * 0.6 > 0.5;
    vec2 run = vec2(uv.x - seconds * 0.9, uv.y);
    vec2 a = texture(noise, place.xz * 0.043 + seconds * vec2(0.007, 0.004)).rg - 0.5;
    vec2 b = texture(noise, runs ? run * vec2(0.11, 0.16) : place.zx * 0.17 - seconds * vec2(0.024, 0.015)).ba - 0.5;
    vec2 c = texture(noise, runs ? run * vec2(0.31, 0.52) + b * 0.2 : place.xz * 0.57 + seconds * vec2(-0.05, 0.043)).gr - 0.5;
    float ruffled = mix(0.35 + 1.1 * band(0.35, 0.75, gust), 0.7 + 1.5 * wild, river);
    vec2 slope = (a * 0.05 + b * 0.08 * band(90.0, 8.0, far) + c * 0.10 * band(40.0, 4.0, far)) * (ruffled * (1.0 - 0.93 * glass.x));
    vec3 n = normalize(vec3(slope.x, 1.0, slope.y));
    float turned = 1.0 - max(dot(n, -sight), 0.0), mirror = mix(0.02 + 0.90 * pow(turned, 5.0), 0.06 + 0.92 * pow(turned, 2.6), glass.x);

    vec3 back = reflect(sight, n);
    back.y = abs(back.y);
    vec3 shore = mix(land.rgb * (sky_top.rgb + sky_rim.rgb + sun_light.rgb * 0.5), haze(back), 0.28);
    vec3 above = sky(back);
#if HAS_painted                                                // as `sky` paints them, with less care
    vec4 heap = textureLod(painted, vec2(atan(back.x, back.z) / 6.2831853 + 0.5 + seconds / 3600.0, min(acos(back.y) / 1.5707963, 0.998)), 0.0);
    vec3 cloud = mix(sky_rim.rgb, sky_top.rgb, 0.45) * (0.62 + 0.40 * heap.b) + sun_light.rgb * (0.22 * heap.b);
    above = mix(above, mix(cloud, haze(back), exp(-back.y * 7.0) * 0.8), band(0.40, 0.62, heap.a) * band(0.0, 0.06, back.y));
#endif
    vec3 mirrored = mix(shore, above, band(land.w * 0.5, land.w * 1.2, back.y));
    vec4 there = across(back, mix(90.0, 9000.0, glass.x));     // firs and mountains stand on their heads in it
    mirrored = mix(mirrored, there.rgb, there.a * 0.95) * mix(vec3(1.0), vec3(0.76, 0.92, 0.97), glass.x);

    float sun = sunlit(n), thick = max(depth, 0.0) * (0.5 + 0.5 / max(-sight.y, 0.25)) + open * 3.0;
    float hidden = 1.0 - exp(-thick * deep.w);
    vec3 light = sky_top.rgb + sky_rim.rgb * 0.4 + sun_light.rgb * ((0.08 + 0.30 * sun) * band(-0.1, 0.6, sun_way.y));
    vec3 body = mix(deep.rgb * vec3(3.2, 2.0, 1.7), deep.rgb * (1.0 - 0.4 * open) * (0.8 + 0.4 * gust), hidden) * light;

    // Foam: a thin line that breathes at the shore, streaks where the river is wild.
    float foam = 0.0;
    if (depth < 0.2) foam = band(0.05, 0.0, abs(depth - 0.05 - 0.035 * sin(seconds * 0.7 + (a.x + a.y) * 16.0))) * band(0.42, 0.62, texture(noise, place.xz * 0.4).g) * 0.35;
    if (wild > 0.01) {
        float streak = texture(noise, run * vec2(0.035, 0.30) + b * 0.06).r * 0.55 + texture(noise, run * vec2(0.21, 1.7) + b * 0.3).b * 0.45;
        foam += band(0.78 - 0.16 * wild, 1.10 - 0.16 * wild, streak) * 0.32 * band(200.0, 60.0, far);
    }
    foam = clamp(foam, 0.0, 1.0);

    // The sun's path: sparks on the smallest ripples close by, a soft lane of light from afar.
    vec3 level = vec3(sight.x, -sight.y, sight.z);
    float glints = 0.0;
    if (sun > 0.0 && dot(level, sun_way.xyz) > 0.75) {
        vec2 tiny = (texture(noise, place.xz * 2.9 + seconds * vec2(0.19, 0.13)).rg + texture(noise, place.zx * 2.1 - seconds * vec2(0.11, 0.17)).ba - 1.0) * 0.16;
        vec3 spark = reflect(sight, normalize(n + vec3(tiny.x, 0.0, tiny.y) * band(40.0, 8.0, far)));
        float aside = dot(level, normalize(vec3(sun_way.z, 1e-4, -sun_way.x))), over = level.y - sun_way.y;
        float afar = band(8.0, 40.0, far);
        glints = pow(max(dot(spark, sun_way.xyz), 0.0), mix(1800.0, 600.0, afar)) * mix(5.0, 0.22, afar) + exp(-aside * aside * 90.0 - over * over * 20.0) * mirror * 1.2 * band(15.0, 90.0, far);
    }

    vec4 shine;
    vec3 lamps = lamplight(n, shine);
    lamps *= shine.w > 0.001 ? pow(max(dot(n, normalize(shine.xyz / shine.w - sight)), 0.0), 90.0) * 4.0 * polished : 0.0;
    vec3 sum = body * hidden * (1.0 - mirror) + mirrored * mirror + sun_light.rgb * (glints * sun) + lamps;
    float cover = 1.0 - (1.0 - hidden) * (1.0 - mirror);
    vec3 white = 0.55 * (sky_top.rgb + sky_rim.rgb * 0.6 + sun_light.rgb * (0.15 + 0.5 * sun));
    s.colour = mix(sum / cover, white, foam);
    s.alpha = mix(cover, 1.0, foam) * band(0.0, 0.05, depth);
}
