// The air itself, up to 160 m: mist that the sun lights, trees and houses that cut beams into it, lamps with their glow. Alpha is
// what is left of the light from behind.
look whole

float mist_at(vec3 p) {
    float thick = beams.x * exp(-max(p.y - mist.z, 0.0) / beams.y);
    return mist.x > 0.0 ? thick + mist.x * exp(-max(p.y - mist.z, 0.0) / mist.y) * drift(p.xz) : thick;
}

void surface(inout Surface s) {
    const float STEPS = 16.0;
    vec3 to = solid(halved()), light = vec3(0.0);
    float far = length(to), end = min(far, 160.0), start = turn(), left = 1.0;
    to /= far;
    float turned = dot(to, sun_way.xyz);
    vec3 sun = sun_light.rgb * (0.022 * pow(1.36 - 1.2 * turned, -1.5) + 0.05);
    for (float i = 0.0; i < STEPS; i++) {
        float a = (i + start) / STEPS, t = end * a * a;               // finer close by
        vec3 at = to * t;
        float thick = mist_at(at + eye.xyz) * end * 2.0 * a / STEPS, kept = exp(-thick);
        vec4 c = in_step(at, vec3(0.0), 0.5);
        light += left * (1.0 - kept) * (fog_light.rgb * 0.5 + sun * (c.z < 0.0 ? 1.0 : texture(shadows, c)));
        left *= kept;
    }
    // The way past a lamp gathers its light in closed form.
    for (int i = 0; i < min(int(lamp_corner.w), 16); i++) {
        vec4 lamp = lamp_place[i];
        float along = dot(lamp.xyz, to), high = sqrt(max(dot(lamp.xyz, lamp.xyz) - along * along, 0.01)), fade = max(1.0 - high / lamp.w, 0.0);
        if (fade > 0.0) light += lamp_light[i].rgb * (min(lamp_light[i].a, 1.0) * fade * fade * mist_at(lamp.xyz + eye.xyz) * 0.3 * (atan((end - along) / high) + atan(along / high)) / high);
    }
    s.colour = light, s.alpha = left;
}
