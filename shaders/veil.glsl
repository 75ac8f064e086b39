// Mist over wet ground: it turns to the eye, and thins out before it.
look  blended unlit unfogged shadowless upright
each  float chance

void surface(inout Surface s) {
    vec2 p = rest.xy * 2.0, at = rest.xy * vec2(0.9, 0.25) + chance;
    float wisps = texture(noise, at + seconds * vec2(0.004, 0.001)).r * 0.6 + texture(noise, at * 2.3 - seconds * vec2(0.006, 0.0)).g * 0.4;
    float soft = band(1.0, 0.2, abs(p.x)) * band(-1.0, -0.3, p.y) * band(1.0, -0.4, p.y), far = length(seen);
    s.colour = mix(haze(sight), sky_rim.rgb, 0.4);
    s.alpha = soft * band(0.30, 0.75, wisps) * (0.10 + min(mist.x * 14.0, 0.34)) * band(4.0, 18.0, far) * band(170.0, 90.0, far);
}
