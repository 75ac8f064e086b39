// What a blade leaves in the air: a sheet that fades with its age, hot along the way of the point.
look  added covers unlit two_sided shadowless strip
void surface(inout Surface s) {
    float age = 1.0 - s.alpha, v = uv.y, life = pow(1.0 - age, 1.8) * band(0.0, 0.06, age + 0.02);
    float core = band(0.72, 0.95, v) * band(1.0, 0.985, v) * pow(1.0 - age, 3.0), wisp = 0.75 + 0.25 * sin(40.0 * age + 9.0 * v);
    float threads = texture(noise, vec2(age * 0.5, v * 0.9)).r;
    s.colour = min((s.colour * (0.85 * pow(v, 1.6) * wisp * (0.4 + 1.1 * threads)) + mix(s.colour, vec3(1.0), 0.35) * core * 1.7) * life, 2.3);
    s.alpha = 1.0;
    s.colour *= steady;
}
