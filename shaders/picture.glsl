// What happens to the finished bright picture: glow (down and up) and the way to the screen.
precision highp float;
precision highp int;

#ifdef VERTEX
out vec2 at;
void main() {
    at = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);   // one triangle covers all
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 at;
out vec4 result;
uniform sampler2D first, second;

#if defined(DOWN) || defined(UP) // four soft samples: every texel takes part, so nothing flickers
void main() {
#ifdef DOWN
    vec2 t = 1.0 / vec2(textureSize(first, 0));
#else
    vec2 t = 0.5 / vec2(textureSize(first, 0));
#endif
    vec3 sum = texture(first, at + t * vec2(-1, -1)).rgb + texture(first, at + t * vec2(1, -1)).rgb
             + texture(first, at + t * vec2(-1, 1)).rgb + texture(first, at + t * vec2(1, 1)).rgb;
    result = vec4(min(sum * 0.25, 200.0), 1.0);
}
#endif

#ifdef SHAFTS // how much open sky lies between a place and the sun
uniform vec4 sun;    // where it stands; the picture's width by its height
void main() {
    vec2 way = (sun.xy - at) / 24.0;
    vec2 p = at + way * fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.0058))));
    float sum = 0.0;
    for (int i = 0; i < 24; i++) {
        vec2 far = (p - sun.xy) * vec2(sun.z, 1.0);
        float light = dot(texture(first, p).rgb, vec3(0.3, 0.4, 0.3));
        sum += smoothstep(0.8, 2.6, light) * exp(-dot(far, far) * 5.0) * step(0.0, min(min(p.x, p.y), min(1.0 - p.x, 1.0 - p.y)));
        p += way;
    }
    result = vec4(sum / 24.0);
}
#endif

#ifdef FINISH
uniform sampler2D third;
uniform vec4 fanned;                 // the sun's colour; how strong its rays are
uniform vec4 dark, light, curve;     // tints of dark and light parts; exposure; glow; contrast, saturation, corners
uniform vec2 kind;                   // 1 when colours may exceed 1; alpha: 0 full, 1 for smoothing edges, 2 what covers the clear ground

// Filmic: dark parts gather, bright ones roll off and lose colour before they clip. Middle grey stays.
vec3 film(vec3 c) {
    vec3 p = pow(max(c, 0.0), vec3(curve.x));
    float grey = pow(0.18, curve.x) * (1.0 - 0.18) / 0.18;
    return p / (p + grey) * 1.04;
}

void main() {
    vec4 here = texture(first, at);
    float grey, alpha = 1.0;
    if (kind.y > 1.5) {                  // light covers too, as much as it is seen
        alpha = clamp(max(here.a, dot(here.rgb, vec3(0.4)) * dark.a), 0.0, 1.0);
        here.rgb /= max(alpha, 0.001);
    }
    vec3 c = here.rgb;
    if (fanned.a > 0.0) c += fanned.rgb * (texture(third, at).r * fanned.a);
    if (kind.x > 0.5) {
        c = mix(c, texture(second, at).rgb, light.a) * dark.a;
        grey = dot(c, vec3(0.25, 0.65, 0.10));
        c = film(mix(c, vec3(grey), 0.35 * grey / (grey + 3.0)));
    } else {
        c *= c;                          // the looks themselves have brought it here
    }
    grey = dot(c, vec3(0.25, 0.65, 0.10));
    c *= mix(dark.rgb, light.rgb, smoothstep(0.0, 0.7, grey));
    c = max(mix(vec3(grey), c, curve.y), 0.0);
    vec2 side = at - 0.5;
    c *= 1.0 - curve.z * dot(side, side);
    // Fine noise hides the steps of eight bits in skies and fog.
    uvec2 p = uvec2(gl_FragCoord.xy);
    uint h = (p.x * 7919u + 31u) * (p.y * 104729u + 17u);
    float grain = float((h ^ h >> 13) & 255u) / 255.0 - 0.5;
    c = pow(c, vec3(1.0 / 2.2)) + grain / 255.0;
    result = vec4(c * alpha, kind.y == 1.0 ? grey : alpha);
}
#endif

#ifdef SMOOTH // stair steps: where brightness jumps, the picture is blurred along the edge, never across it
void main() {
    vec2 t = 1.0 / vec2(textureSize(first, 0));
    float a = texture(first, at + t * vec2(-0.6, -0.6)).a, b = texture(first, at + t * vec2(0.6, -0.6)).a;
    float c = texture(first, at + t * vec2(-0.6, 0.6)).a, d = texture(first, at + t * vec2(0.6, 0.6)).a;
    vec2 jump = vec2(b + d - a - c, c + d - a - b);
    float most = max(max(a, b), max(c, d)), least = min(min(a, b), min(c, d)), steep = (most - least) / (most + 0.08);
    vec2 along = vec2(-jump.y, jump.x) / max(max(abs(jump.x), abs(jump.y)), 0.001) * t;
    vec4 here = texture(first, at), near = (texture(first, at + along * 0.5) + texture(first, at - along * 0.5)) * 0.5;
    vec4 wide = (texture(first, at + along * 1.6) + texture(first, at - along * 1.6)) * 0.25 + near * 0.5;
    if (wide.a < least || wide.a > most) wide = near;                       // it left the edge
    result = vec4(mix(here, wide, smoothstep(0.06, 0.25, steep)).rgb, 1.0);
}
#endif
#endif
