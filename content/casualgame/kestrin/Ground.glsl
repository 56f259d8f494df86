// Earth that the player digs away. The mask covers the block, a pixel for each unit, and is opaque where nothing is left.
// Whatever looks up the screen, which is towards -y, carries turf; other edges are dark.
#pragma property _Mask clear
uniform sampler2D _Mask;

float Open(vec2 away, vec2 size)
{
    vec2 place = UV + away / size;
    vec2 beyond = step(place, vec2(0.0)) + step(vec2(1.0), place);
    return max(texture(_Mask, place).a, min(beyond.y, 1.0));
}

void main()
{
    vec2 size = vec2(textureSize(_Mask, 0)), p = WorldPosition.xy;
    if (texture(_Mask, UV).a > 0.5) discard;
    vec3 color = texture(_MainTex, p / 512.0).rgb;
    Result = vec4(color, 1.0);

    // Most of the earth is far from any edge, and done.
    const float far = 32.0;
    if (Open(vec2(0.0, far), size) + Open(vec2(0.0, -far), size) + Open(vec2(far, 0.0), size) + Open(vec2(-far, 0.0), size) == 0.0) return;

    float near = 0.0, close = 0.0;
    for (int i = 0; i < 12; i++)
    {
        float angle = float(i) * 0.5236;
        vec2 way = vec2(cos(angle), sin(angle));
        near += Open(way * 22.0, size);
        close = max(close, Open(way * 5.0, size));
    }
    color *= 1.0 - 0.45 * min(near / 5.0, 1.0);

    // The turf hangs down in tongues.
    float tongues = 19.0 + 5.0 * sin(p.x * 0.11) + 4.0 * sin(p.x * 0.31 + 1.0) + 3.0 * sin(p.x * 0.83);
    float turf = 0.0;
    for (int i = 1; i <= 5; i++) turf = max(turf, Open(vec2(0.0, -tongues * float(i) / 5.0), size));
    float light = Open(vec2(0.0, -8.0), size);
    vec3 green = mix(vec3(0.22, 0.56, 0.20), vec3(0.50, 0.82, 0.28), light);
    color = mix(color, green, step(0.5, turf));
    color = mix(color, mix(vec3(0.17, 0.12, 0.16), vec3(0.13, 0.38, 0.15), step(0.5, turf)), step(0.5, close));
    Result.rgb = color;
}
