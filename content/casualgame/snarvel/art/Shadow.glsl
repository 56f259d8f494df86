// What a thing keeps from the wall behind it. Shadows over each other don't add up: of all that is drawn to a place the darkest stays,
// so each has the wall's own colour, darker.
#pragma queue 2400
#pragma property _SrcBlend 1
#pragma property _DstBlend 1
#pragma property _BlendOp 3
#pragma property _Cull 2
#pragma property _Depth 0.9
#pragma vertex
uniform float _Depth;

void main()
{
    Put(Position);
    float way = _Depth - WorldPosition.z;
    WorldPosition += vec3(0.22, -0.3, 1.0) * way;
    gl_Position = ViewProjection * vec4(WorldPosition, 1.0);
}

#pragma fragment
// What the wall looks like at a place, from below upwards.
vec3 WallColor(vec2 p)
{
    vec3 color = mix(vec3(0.80, 0.76, 0.93), vec3(0.97, 0.93, 0.96), smoothstep(-2.5, 5.5, p.y));
    float off = length((p - vec2(0.0, 2.2)) / vec2(4.2, 5.2));
    return color * (1.0 - 0.16 * smoothstep(0.4, 1.4, off));
}

void main()
{
    float inside = smoothstep(0.0, 0.8, abs(normalize(WorldNormal).z)); // soft at its edges
    Result = vec4(WallColor(WorldPosition.xy) * mix(vec3(1.0), vec3(0.80, 0.77, 0.86), inside), 1.0);
}
