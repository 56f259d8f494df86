// The wall behind the ropes.
#pragma queue 2000
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1

// What the wall looks like at a place, from below upwards.
vec3 WallColor(vec2 p)
{
    vec3 color = mix(vec3(0.80, 0.76, 0.93), vec3(0.97, 0.93, 0.96), smoothstep(-2.5, 5.5, p.y));
    float off = length((p - vec2(0.0, 2.2)) / vec2(4.2, 5.2));
    return color * (1.0 - 0.16 * smoothstep(0.4, 1.4, off));
}

void main()
{
    Result = vec4(WallColor(WorldPosition.xy), 1.0);
}
