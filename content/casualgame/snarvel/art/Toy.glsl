// Glossy and soft: lacquer over a body that lets some light in.
#pragma queue 2000
#pragma keywords STRANDS_ON
#pragma property _Color 1 1 1 1
#pragma property _Shine 0.7
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1
#pragma property _Cull 2
uniform vec4 _Color;
uniform float _Shine;
uniform vec4 _LightDirection;
uniform vec4 _LightColor;

void main()
{
    vec3 normal = normalize(WorldNormal);
    vec3 color = MainColor().rgb * Color.rgb * _Color.rgb;
#ifdef STRANDS_ON
    // Three strands run around the rope as they run along it; each is round itself.
    float strand = 0.5 - 0.5 * cos((UV.x * 3.0 + UV.y) * 6.28318), height = sqrt(strand + 0.04) * 0.03;
    vec3 alongX = dFdx(WorldPosition), alongY = dFdy(WorldPosition);
    vec3 sideX = cross(alongY, normal), sideY = cross(normal, alongX);
    float size = dot(alongX, sideX);
    vec3 slope = sign(size) * (dFdx(height) * sideX + dFdy(height) * sideY);
    normal = normalize(abs(size) * normal - slope * 0.8);
    color *= 0.70 + 0.30 * smoothstep(0.0, 0.35, strand);
#endif
    vec3 view = normalize(CameraPosition - WorldPosition), light = normalize(_LightDirection.xyz), halfway = normalize(light + view);
    float lit = clamp((dot(normal, light) + 0.5) / 1.5, 0.0, 1.0);
    vec3 around = mix(vec3(0.58, 0.50, 0.68), vec3(0.92, 0.95, 1.0), normal.y * 0.5 + 0.5);
    vec3 body = color * (around * 0.62 + _LightColor.rgb * lit * 0.62);
    body = mix(body, color * color * 1.1, 0.25 * (1.0 - lit)); // deeper, not greyer, where it is dark
    float spot = max(dot(normal, halfway), 0.0), edge = pow(1.0 - max(dot(normal, view), 0.0), 3.0);
    vec3 gloss = vec3(pow(spot, 90.0) * 0.9 + pow(spot, 14.0) * 0.16) * _Shine + around * edge * 0.22 * _Shine;
    Result = vec4(body + gloss, 1.0);
}
