// The frame around every look. A look's text is put in at the marks below; what stands above them (places, helpers, light) is
// there for its use, what stands below calls it.
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DArrayShadow;
precision highp usampler2D;

layout(std140) uniform World {
    vec4 sun_way;              // towards the sun or moon; a: how much it is the moon
    vec4 sun_light;            // a: how much of it polished things throw back
    vec4 sky_top, sky_rim;     // the sky above and along the horizon; rim.a: how high the rim reaches
    vec4 ground_light;         // light thrown back by the ground
    vec4 fog_light;            // a: thickness at its foot, per metre
    vec4 fog_shape;            // foot's height, metres to thin out, share of sun in it, metres of clear air first
    vec4 mist;                 // low over the ground: thickness per metre, metres to thin out, its foot; 1 when `beams` draws it
    vec4 beams;                // air that shows the sun's beams: thickness per metre, metres to thin out, how much skylight hollows keep out, bounced light
    vec4 clock;                // seconds; stars; clouds; shadow steps
    vec4 tone;                 // exposure, contrast (for pictures without colours above 1); 1 with several samples a pixel; 1 if holes have soft edges
    vec4 followed;             // whom the eye must always see, from there; a: half his height, 0: nobody
    mat4 to_sun;               // turns the world so that the sun looks along z
    vec4 step_scale[4];        // from there into each shadow step
    vec4 step_move[4];
    vec4 lamp_corner;          // the lamp grid's corner seen from the eye (x, z), cells per metre, lamps at all
    vec4 lamp_place[128];      // seen from the eye; a: reach
    vec4 lamp_light[128];      // a: how much of it polished things and mist throw back
    vec4 shared_value[16];
    mat4 wholes[8];            // what opens as one: from places seen from the eye into a cube from -1 to 1; last cell: how far, under 0: no more
};
layout(std140) uniform View {
    mat4 to_clip;              // from places seen from the eye
    vec4 eye;                  // where it is in the world
    vec4 right, up;            // its own axes
    mat4 from_clip;
    mat4 to_picture;           // to_clip as it was for the picture at hand: while solid things are drawn, the last frame's
    vec4 lens;                 // nearest and farthest distance; steps of a mirrored ray
};
layout(std140) uniform Values { vec4 material_value[48]; };

uniform sampler2D table;
uniform sampler2DArrayShadow shadows;
uniform usampler2D lamp_grid;
uniform sampler2D noise, behind, depths, air;  // the picture of solid things, how far they are, and the air before them
uniform sampler2D picture_0, picture_1, picture_2, picture_3, picture_4, picture_5, picture_6, picture_7;

#define seconds clock.x

vec4 cell(int at) { return texelFetch(table, ivec2(at & 511, at >> 9), 0); }
// Smooth from 0 at a to 1 at b, also when a > b.
float band(float a, float b, float x) { float t = clamp((x - a) / (b - a), 0.0, 1.0); return t * t * (3.0 - 2.0 * t); }
float bright(vec3 c) { return dot(c, vec3(0.25, 0.65, 0.10)); }
// A number from 0 to 1 for a place, unlike its neighbours'.
float scatter(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
// One NaN becomes a black square in the glow, and bases fall a hair under 0 at edges: never let them.
#define pow(base, power) pow(max(base, 0.0), power)

#ifdef VERTEX
#define PASSED out
#else
#define PASSED in
#endif
// Centroid: with smooth edges a pixel's middle may lie outside its triangle, and values would overshoot.
centroid PASSED vec3 seen;        // the place, seen from the eye: far from the world's middle only this stays exact
centroid PASSED vec3 rest;        // where it stands in its model, before bones
centroid PASSED vec3 facing;      // the vertex's normal
centroid PASSED vec4 paint;       // vertex colour × thing's colour; a: corner shading
centroid PASSED vec2 uv;
flat PASSED vec4 own;             // the thing's four free values
flat PASSED vec2 opacity;         // its alpha; how far it has faded
#ifdef WANTS_rest_normal
centroid PASSED vec3 rest_normal; // the normal before bones
#endif
#ifdef WANTS_home
flat PASSED vec3 home;            // where the thing itself stands
#endif
#define place (seen + eye.xyz)

#ifdef VERTEX // ------------------------------------------------------------------------------------

layout(location = 0) in vec3 in_place;
layout(location = 1) in vec4 in_normal;
layout(location = 2) in vec4 in_colour;
layout(location = 3) in vec2 in_uv;
layout(location = 4) in uvec4 in_bones;
layout(location = 5) in vec4 in_weights;
layout(location = 6) in uvec2 in_who;        // first cell of the thing's record; of its bones, and above them how far it has faded

struct Vertex { vec3 seen, normal, rest; vec2 uv; };   // seen: from the eye; + eye.xyz is the place in the world

#ifdef SHAPED
//SHAPE
#endif

#ifdef WHOLE // one triangle covers the picture
void main() {
    uv = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    seen = rest = facing = vec3(0.0), paint = own = vec4(0.0), opacity = vec2(0.0);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
#else
void main() {
    int at = int(in_who.x);
    vec4 x = cell(at), y = cell(at + 1), z = cell(at + 2), colour = cell(at + 3);
    own = cell(at + 4);
    vec3 middle = vec3(x.w, y.w, z.w) - eye.xyz;
    vec4 p = vec4(in_place, 1.0);
    vec3 n = in_normal.xyz;
#ifdef SKINNED
    vec4 bx = vec4(0.0), by = vec4(0.0), bz = vec4(0.0);
    int bones = int(in_who.y & 0xffffffu);
    for (int i = 0; i < 4; i++) {
        int bone = bones + int(in_bones[i]) * 3;
        bx += cell(bone) * in_weights[i];
        by += cell(bone + 1) * in_weights[i];
        bz += cell(bone + 2) * in_weights[i];
    }
    p.xyz = vec3(dot(bx, p), dot(by, p), dot(bz, p));
    n = vec3(dot(bx.xyz, n), dot(by.xyz, n), dot(bz.xyz, n));
#endif
#ifdef STRIP
    // A strip has no place of its own: its record names its points, three cells each: place and half width, colour, side.
    float far_on = in_uv.x * (y.w - 1.001);
    int point = int(x.w) + 3 * int(far_on);
    vec4 from = cell(point), to = cell(point + 3), side = cell(point + 2);
    vec3 spot = mix(from.xyz, to.xyz, fract(far_on)) - eye.xyz, flow = to.xyz - from.xyz;
    vec3 across = dot(side, side) > 0.0 ? mix(side.xyz, cell(point + 5).xyz, fract(far_on)) : cross(flow, spot);
    spot += across * (inversesqrt(max(dot(across, across), 1e-12)) * mix(from.w, to.w, fract(far_on)) * (in_uv.y * 2.0 - 1.0));
    colour *= mix(cell(point + 1), cell(point + 4), fract(far_on));
    n = cross(across, flow);
#elif defined(SPECK)
    vec3 spot = middle + right.xyz * dot(x.xy, p.xy) + up.xyz * dot(y.xy, p.xy);
    n = -normalize(middle);
#elif defined(ALONG)
    vec3 flight = vec3(x.y, y.y, z.y), across = cross(flight, middle);
    vec3 spot = middle + flight * p.y + across * (inversesqrt(max(dot(across, across), 1e-12)) * x.x * p.x);
    n = -normalize(middle);
#elif defined(FACING) || defined(UPRIGHT)
    // Its own axes keep their lengths, and turn to the eye.
    vec3 wide = vec3(x.x, y.x, z.x), high = vec3(x.y, y.y, z.y);
#ifdef UPRIGHT
#ifdef DEPTH
    vec3 look = -sun_way.xyz;                                 // the sun, too, sees its whole width
#else
    vec3 look = middle;
#endif
    vec3 across = normalize(vec3(-look.z, 0.0, look.x) + vec3(1e-5, 0.0, 0.0)), rise = normalize(high + vec3(0.0, 1e-6, 0.0));
#else
    vec3 across = right.xyz, rise = up.xyz;
#endif
    vec3 spot = middle + across * (length(wide) * p.x) + rise * (length(high) * p.y);
    n = -normalize(middle);
#else
    vec3 spot = middle + vec3(dot(x.xyz, p.xyz), dot(y.xyz, p.xyz), dot(z.xyz, p.xyz));
    // Crossed rows keep the normal right under uneven scale.
    n = vec3(dot(cross(y.xyz, z.xyz), n), dot(cross(z.xyz, x.xyz), n), dot(cross(x.xyz, y.xyz), n));
#endif
    Vertex v = Vertex(spot, n, in_place, in_uv);
#ifdef WANTS_home
    home = vec3(x.w, y.w, z.w);
#endif
#ifdef SHAPED
    shape(v);
#endif
    seen = v.seen, rest = v.rest, facing = v.normal, uv = v.uv;
#ifdef WANTS_rest_normal
    rest_normal = in_normal.xyz;
#endif
    paint = vec4(in_colour.rgb * in_colour.rgb * colour.rgb, in_colour.a);   // colours are kept as square roots
    opacity = vec2(colour.a, float(in_who.y >> 24) / 255.0);
    gl_Position = to_clip * vec4(v.seen, 1.0);
#ifdef OVER
    gl_Position.z = -gl_Position.w * 0.9999;
#endif
#ifdef LAST
    gl_Position.z = gl_Position.w * 0.99999;
#endif
}
#endif

#else // PIXEL --------------------------------------------------------------------------------------

out vec4 result;

struct Surface {
    vec3 colour;       // in linear light; may exceed 1 when unlit
    float alpha;
    vec3 normal;
    float corner;      // 1 open, 0 deep in a corner
    float rough;       // 1 matt, 0 mirror
    float metal;
    float leaf;        // how much light comes through from behind
    float rim;         // light along the edges
    vec3 glow;         // light of its own
};

vec3 sight = vec3(0);  // from the eye to this place
float edge = 0.0;      // 1 where the surface turns away from the eye, 0 where it faces it

// What the air looks like far away in a direction: fog takes this colour and the sky meets it.
vec3 haze(vec3 to) {
    float s = max(dot(to, sun_way.xyz), 0.0), s4 = s * s * s * s;
    return fog_light.rgb + sun_light.rgb * fog_shape.z * (0.25 * s4 + 0.75 * s4 * s4 * s4);
}

vec3 sky(vec3 to) {
    float high = max(to.y, 0.0);
    // While the sun is low the rim glows on its side, and stays cool across.
    float side = 0.5 + 0.5 * dot(to.xz, sun_way.xz) * inversesqrt(max(dot(to.xz, to.xz) * dot(sun_way.xz, sun_way.xz), 1e-6)), low = 1.0 - clamp(sun_way.y, 0.0, 1.0);
    vec3 rim = sky_rim.rgb * mix(vec3(0.80, 0.92, 1.12), vec3(1.0), side) + sun_light.rgb * (fog_shape.z * 0.5 * low * low * side * side * side);
    vec3 colour = mix(rim, sky_top.rgb, 1.0 - exp(-high / sky_rim.a));
    return mix(colour, haze(to), exp(-high * 7.0));
}

// How much of the air's colour stands before a place, in red, green and blue (0 none, 1 all): thick at the foot, thin above. Far
// away blue comes first, so that ridges recede in layers; mist is white.
float drift(vec2 at) { return band(0.25, 0.75, textureLod(noise, at * 0.0045 + seconds * vec2(0.0011, 0.0007), 0.0).r); }
vec3 fog(vec3 d) {
    float far = length(d), a = (eye.y - fog_shape.x) / fog_shape.y, b = a + d.y / fog_shape.y;
    float mean = abs(b - a) < 0.01 ? exp(-a) : (exp(-a) - exp(-b)) / (b - a);
    vec3 thick = vec3(0.70, 0.95, 1.35) * (fog_light.a * min(mean, 8.0) * max(far - fog_shape.w, 0.0));
    if (mist.x > 0.0 && mist.w < 0.5) {                      // else the beams bring it
        a = max((eye.y - mist.z) / mist.y, 0.0), b = max(a + d.y / mist.y, 0.0);
        mean = abs(b - a) < 0.01 ? exp(-a) : (exp(-a) - exp(-b)) / (b - a);
        thick += mist.x * mean * max(far - 8.0, 0.0) * drift(eye.xz + d.xz);
    }
    return 1.0 - exp(-thick);
}

// What the picture of solid things knows, for looks that cover it: how far along the view, and where a thing stands from the eye.
float away(float depth) { return 2.0 * lens.x * lens.y / (lens.x + lens.y - (depth * 2.0 - 1.0) * (lens.y - lens.x)); }
vec3 solid(vec2 at) {
    vec2 size = vec2(textureSize(depths, 0)), p = (floor(at * size) + 0.5) / size;
    vec4 q = from_clip * vec4(vec3(p, textureLod(depths, p, 0.0).r) * 2.0 - 1.0, 1.0);
    return q.xyz / q.w;
}
// The place in the whole picture that a pixel of one half as large stands for.
vec2 halved() { return (floor(gl_FragCoord.xy) * 2.0 + 0.5) / vec2(textureSize(depths, 0)); }
// Sixteen numbers in squares of 4 × 4 pixels: a mean over any such square holds each of them once.
float turn() {
    ivec2 p = ivec2(gl_FragCoord.xy) & 3;
    int a = p.x ^ p.y;
    return (float((a & 1) << 3 | (p.y & 1) << 2 | (a & 2) | p.y >> 1) + 0.5) / 16.0;
}

// By night the picture is exposed longer: what shines by itself is dimmed by this, and keeps its colour.
#define steady min(1.0, 1.1 / tone.x)

// A number for each pixel that spreads evenly: what fades, fades by leaving out pixels.
float grain() { return fract(52.9829189 * fract(dot(floor(gl_FragCoord.xy), vec2(0.06711056, 0.00583715)))); }

// How far the house has opened to which a place belongs, seen from the eye; under 0: to none.
float opened_with(vec3 from_eye) {
    float most = -1.0;
    for (int i = 0; i < 8 && wholes[i][3].w >= 0.0; i++) {
        vec3 at = abs((wholes[i] * vec4(from_eye, 1.0)).xyz);
        if (max(max(at.x, at.y), at.z) < 1.0) most = max(most, wholes[i][3].w);
    }
    return most;
}

// For what throws no shadow: that never opens by itself, as most of it is ground, but signs and shop windows go with their house.
void go_with_house() { if (followed.w > 0.0 && grain() < opened_with(seen)) discard; }

// How far this place has opened, as it stands between the eye and whom it follows: just round him where it is near him, widely near
// the eye, so that a wall or a roof before it goes as a whole, and right before the eye all of the picture: no half trunk hangs into it.
float opened() {
    float one = opened_with(seen);
    if (one >= 0.0) return one;
    float far = length(followed.xyz), along = dot(seen, followed.xyz) / far;
    vec3 beside = seen * (far / max(along, 0.01)) - followed.xyz;
    float size = 1.0 + (followed.w - 1.0) * band(0.0, 1.0, seen.y - followed.y);  // only what hangs over him opens wider: no hole in the ground
    float whole = 0.0;
#ifndef SHADOWLESS
    whole = band(0.85, 0.50, along / far) * band(-0.3, 0.7, seen.y - followed.y);
#endif
    size += (3.8 + 8.0 * band(0.50, 0.25, along / far)) * whole;
    vec2 p = vec2(dot(beside, right.xyz) * 1.3, dot(beside, up.xyz)) / size;
    return band(1.5, 1.0 + 0.3 * whole, length(p)) * band(far - 0.7, far - 1.2, along);
}

// Where a place lies in the finest step of the sun's shadows that holds it; z under 0: in none.
vec4 in_step(vec3 from_eye, vec3 n, float margin) {
    vec3 q = mat3(to_sun) * from_eye, side = mat3(to_sun) * n;
    for (int i = 0; i < int(clock.w); i++) {
        vec3 at = (q + side * step_move[i].w) * step_scale[i].xyz + step_move[i].xyz;
        if (max(max(abs(at.x - 0.5), abs(at.y - 0.5)), abs(at.z - 0.5)) < margin) return vec4(at.xy, float(i), at.z);
    }
    return vec4(-1.0);
}

// The share of sunlight that reaches a place, with soft edges.
float sunlit(vec3 n) {
    vec4 c = in_step(seen, n, 0.5 - 0.04 * grain());          // steps meet in a soft border
    if (c.z < 0.0) return 1.0;
    float texel = step_scale[0].w;
    if (texel < 0.0) return texture(shadows, c);              // one look is enough where speed counts
    // Each of these looks at 2 × 2 texels itself; turned a little, they leave no steps.
    vec2 a = vec2(0.4, 1.1) * texel, b = vec2(1.1, -0.4) * texel;
    float light = 0.25 * (texture(shadows, c + vec4(a, 0, 0)) + texture(shadows, c - vec4(a, 0, 0)) +
                          texture(shadows, c + vec4(b, 0, 0)) + texture(shadows, c - vec4(b, 0, 0)));
#ifdef FINE
    if (c.z < 1.5) {                                          // close by a wider ring smooths the border
        a *= 1.9, b *= 1.9;
        vec2 d = (a + b) * 0.7, e = (a - b) * 0.7;
        light = 0.4 * light + 0.075 * (texture(shadows, c + vec4(a, 0, 0)) + texture(shadows, c - vec4(a, 0, 0)) +
                                       texture(shadows, c + vec4(b, 0, 0)) + texture(shadows, c - vec4(b, 0, 0)) +
                                       texture(shadows, c + vec4(d, 0, 0)) + texture(shadows, c - vec4(d, 0, 0)) +
                                       texture(shadows, c + vec4(e, 0, 0)) + texture(shadows, c - vec4(e, 0, 0)));
    }
#endif
    if (c.z + 1.5 < clock.w) return light;
    vec2 rim = abs(c.xy - 0.5) * 2.0;                         // the last step ends softly
    return mix(light, 1.0, band(0.8, 0.98, max(rim.x, rim.y)));
}

// Light of the lamps near a place; the grid names at most eight for each cell. `shine` gets the way most of it comes from, and
// `polished` how much of it polished things throw back.
float polished = 1.0;
vec3 lamplight(vec3 n, out vec4 shine) {
    vec3 sum = vec3(0.0);
    float all = 1e-4;
    shine = vec4(0.0);
    if (lamp_corner.w < 0.5) return sum;                      // by day none burns
    ivec2 at = ivec2(floor((seen.xz - lamp_corner.xy) * lamp_corner.z));
    if (min(at.x, at.y) < 0 || max(at.x, at.y) > 63) return sum;
    uvec2 names = texelFetch(lamp_grid, at, 0).xy;
    for (int i = 0; i < 8; i++) {
        uint name = names.x & 255u;
        if (name == 255u) break;
        names = uvec2(names.x >> 8 | names.y << 24, names.y >> 8 | 0xff000000u);
        vec4 lamp = lamp_place[name];
        vec3 d = lamp.xyz - seen;
        float far = dot(d, d), fade = max(1.0 - far / (lamp.w * lamp.w), 0.0);
        d *= inversesqrt(far + 0.01);
        vec3 light = lamp_light[name].rgb * (fade * fade / (far + 0.3));
        sum += light * max(dot(n, d) * 0.75 + 0.25, 0.0);
        shine += vec4(d, 1.0) * (bright(light) * lamp_light[name].a), all += bright(light);
    }
    polished = min(shine.w / all, 1.0);
    return sum;
}

// What stands in a direction, as the picture at hand shows it; a: how surely. Where quality allows, the way is walked until it
// meets something, or ends in the sky; else it is what stands so many metres away.
vec4 across(vec3 to, float far) {
    vec4 q = vec4(0.0);
    vec2 p = vec2(0.0), rim;
#ifdef MIRRORS
    float from = 0.0, next = 0.3;
    for (float i = 0.0; i < lens.z; i++) {
        q = to_picture * vec4(seen + to * next, 1.0), p = q.xy / max(q.w, 0.001) * 0.5 + 0.5, rim = min(p, 1.0 - p);
        if (q.w <= 0.0 || min(rim.x, rim.y) <= 0.0) break;
        float behind_by = q.w - away(textureLod(depths, p, 0.0).r);
        if (behind_by > 0.0 && behind_by < (next - from) * 2.0) {
            if (next - from < 0.02 * next) return vec4(min(textureLod(behind, p, 0.0).rgb, 20.0), band(0.0, 0.06, rim.x) * band(0.0, 0.10, rim.y));
            next = 0.5 * (from + next);
            continue;
        }
        float stride = min(next * 0.2, (next - from) * 1.5);
        from = next, next += stride;
    }
#endif
    q = to_picture * vec4(seen + to * far, 1.0), p = q.xy / max(q.w, 0.001) * 0.5 + 0.5, rim = min(p, 1.0 - p);
    if (lens.z > 0.0 && textureLod(depths, p, 0.0).r < 0.9999) return vec4(0.0);
    return vec4(min(textureLod(behind, p, 0.0).rgb, 20.0), q.w > 0.0 ? band(0.0, 0.06, rim.x) * band(0.0, 0.10, rim.y) : 0.0);
}

// Sky from above, the lit ground's own light from below.
vec3 skylight(vec3 n) { return mix(ground_light.rgb, mix(sky_rim.rgb, sky_top.rgb, 0.36 + 0.32 * n.y), 0.5 + 0.5 * n.y); }

vec3 from_sky = vec3(0.0);   // what of a surface's light hollows can keep out

vec3 lit(Surface s) {
    vec3 n = s.normal, l = sun_way.xyz;
    // Corners keep their colour while they darken: light in there has met the surface several times.
    vec3 corner = pow(vec3(clamp(s.corner, 0.02, 1.0)), 1.6 - min(s.colour, 1.0));
    float turned = dot(n, l), sun = sunlit(n);
    // The sun reaches a little round every form, red farthest: soft, warm borders of light.
    vec3 wrap = max((turned + vec3(0.32, 0.22, 0.18)) / vec3(1.32, 1.22, 1.18), 0.0);
    vec3 direct = sun_light.rgb * wrap * wrap * sun;
    vec3 around = skylight(n) * corner;
    around += ground_light.rgb * corner * (0.30 * max(0.3 - dot(n.xz, l.xz), 0.0));       // what stands in the sun lights the shade across
    float through = max(dot(sight, l), 0.0);
    direct += sun_light.rgb * (s.leaf * sun * (0.25 + 0.75 * through * through) * max(0.3 - turned, 0.0));
    vec4 shine;
    vec3 lamps = lamplight(n, shine);
    vec3 matt = s.colour * (1.0 - 0.85 * s.metal), sum = matt * (direct * mix(vec3(1.0), corner, 0.4) + around + lamps);
    from_sky = matt * (around + direct * 0.4);
    // Shine of sun and lamps, and the sky along the edges. Metal has hardly anything else.
    vec3 tint = mix(vec3(1.0), s.colour, s.metal);
    float smoothness = 1.0 - s.rough, sharp = exp2(8.0 * smoothness + 1.0), e2 = edge * edge;
    float strength = sharp * 0.008 * (1.0 - 0.7 * s.rough) * (1.0 + 5.0 * s.metal);
    vec3 h = normalize(l - sight);
    sum += sun_light.rgb * tint * (sun_light.a * sun * max(turned, 0.0) * pow(max(dot(n, h), 0.0), sharp) * strength);
    if (shine.w > 0.001) {
        h = normalize(shine.xyz / shine.w - sight);
        sum += lamps * tint * (pow(max(dot(n, h), 0.0), sharp) * strength * 1.5 * polished);
    }
    vec3 back = reflect(sight, n);
    vec3 mirrored = mix(ground_light.rgb + around * 0.3, sky(back), band(-0.25 - 0.5 * s.rough, 0.15 + 0.4 * s.rough, back.y));
#if defined(MIRRORS) && !defined(ADDED) && !defined(BLENDED)
    if (lens.z > 0.0 && smoothness > 0.5) {
        vec4 there = across(back, 300.0);
        mirrored = mix(mirrored, there.rgb, there.a * band(0.5, 0.75, smoothness));
    }
#endif
    sum += mirrored * corner * tint * mix(e2 * e2 * 0.65 * smoothness, 0.35 + 0.5 * smoothness + 0.2 * e2, s.metal);
    sum += (around + direct * 0.5) * (s.rim * e2 * edge);
    return sum;
}

// The normal, bent by a picture of bumps. `strength` 1: as painted.
vec3 bumped(vec3 n, vec3 bump, vec2 at, float strength) {
    vec3 px = dFdx(seen), py = dFdy(seen);
    vec2 ux = dFdx(at), uy = dFdy(at);
    vec3 a = cross(py, n), b = cross(n, px), t = a * ux.x + b * uy.x, u = a * ux.y + b * uy.y;
    float size = inversesqrt(max(max(dot(t, t), dot(u, u)), 1e-20));
    vec2 d = (bump.xy * 2.0 - 1.0) * strength;
    return normalize(n * max(bump.z * 2.0 - 1.0, 0.2) + t * (size * d.x) - u * (size * d.y));
}

// Filmic: dark parts gather, bright ones roll off and lose colour before they clip. Middle grey stays.
vec3 film(vec3 c, float contrast) {
    vec3 p = pow(c, vec3(contrast));
    float grey = pow(0.18, contrast) * (1.0 - 0.18) / 0.18;
    return p / (p + grey) * 1.04;
}

//SURFACE

#ifdef WHOLE
void main() {
    Surface s = Surface(vec3(0.0), 1.0, vec3(0.0, 1.0, 0.0), 1.0, 1.0, 0.0, 0.0, 0.0, vec3(0.0));
    surface(s);
    result = vec4(s.colour, s.alpha);
}
#else
void main() {
#if defined(FADES) && !defined(ADDED) && !defined(BLENDED)
    if (tone.z < 0.5 && grain() < opacity.y) discard;        // with several samples a pixel, some of them are left out below
#endif
#if defined(OPENS) || (defined(FADES) && !defined(SKINNED) && !defined(ADDED) && !defined(BLENDED))
    if (followed.w > 0.0 && grain() < opened()) discard;
#endif
    vec3 n = facing * inversesqrt(max(dot(facing, facing), 1e-12));          // opposite normals may meet in the middle
    sight = seen * inversesqrt(max(dot(seen, seen), 1e-12));
#ifdef INSIDE
    n = -n;
#elif defined(TWO_SIDED)
    if (!gl_FrontFacing) n = -n;
#endif
    Surface s = Surface(paint.rgb, opacity.x, n, paint.a, 0.8, 0.0, 0.0, 0.0, vec3(0.0));
    edge = 1.0 - abs(dot(n, sight));
    surface(s);
#if defined(FADES) && (defined(ADDED) || defined(BLENDED))
    s.alpha *= 1.0 - opacity.y;
#endif
#ifdef CUT
    float full = s.alpha - 0.5;                               // how much of the pixel the shape covers, if it has several samples
#if !defined(DEPTH)
    if (tone.w > 0.5) full = full / max(fwidth(s.alpha), 1e-4) + 0.5;
#endif
    if (full <= 0.0) discard;
#endif
#if !defined(CUT) || defined(DEPTH)
    const float filled = 1.0;
#else
    float filled = tone.w > 0.5 ? min(full, 1.0) : 1.0;
#endif
#ifndef DEPTH
#ifdef UNLIT
    vec3 light = s.colour;
#else
    vec3 light = lit(s);
#endif
    light += s.glow;
    light = min(max(vec3(0.0), light), 6e4);                  // what is no number turns black here: bounced light would spread it to a square
#ifndef UNFOGGED
    vec3 f = fog(seen);
    from_sky *= 1.0 - f;
#ifdef ADDED
    light *= 1.0 - f;
#else
    light = mix(light, haze(sight), f);
#endif
#if defined(ADDED) || defined(BLENDED)
    if (mist.w > 0.5) {                                       // its share of the mist that stands before what is solid behind it
        vec2 at = gl_FragCoord.xy / vec2(textureSize(depths, 0));
        vec4 veil = texture(air, at);
        float left = pow(veil.a, min(length(seen) / length(solid(at)), 1.0));
        light *= left;
#ifndef ADDED
        light += veil.rgb * ((1.0 - left) / max(1.0 - veil.a, 1e-4));
#endif
    }
#endif
#endif
#ifdef DULL
    light = sqrt(film(light * tone.x, tone.y));
#endif
    // One blending for all clear things: light × alpha is added, and covers what lies behind unless `added`.
#if defined(COVERS)
    light *= s.alpha;
    float cover = clamp(0.9 * max(light.r, max(light.g, light.b)), 0.0, 1.0);
    result = vec4(light * 0.9, cover);
#elif defined(ADDED)
    result = vec4(light * s.alpha, 0.0);
#elif defined(BLENDED)
    result = vec4(light * s.alpha, s.alpha);
#elif defined(FADES)
    result = vec4(light, tone.z < 0.5 ? 1.0 : (1.0 - opacity.y + (grain() - 0.5) * 0.25) * filled);
#else
    result = vec4(light, filled);
#ifndef CUT
    // Where nothing else needs it, alpha tells `laid` how much of the light hollows can keep out.
    if (beams.z + beams.w > 0.0) result.a = clamp(bright(from_sky) / max(bright(light), 1e-5), 0.0, 0.95);
#endif
#endif
#endif
}
#endif
#endif
