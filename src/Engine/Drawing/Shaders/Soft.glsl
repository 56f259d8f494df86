// Toys in soft light: it reaches around them, and shadows keep some colour. What the mesh paints with alpha 0 keeps its colour, the rest
// takes the material's: so a crowd changes sides with one material.
#pragma queue 2000
#pragma property _Color 1 1 1 1
#pragma property _Emission 0 0 0 0
#pragma property _Gray 0
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1
#pragma property _Cull 2
#pragma pass
uniform vec4 _Color;
uniform vec4 _Emission;
uniform float _Gray;                // 1 for what is lifeless
uniform vec4 _Ambient;
uniform vec4 _LightDirection;       // towards the light
uniform vec4 _LightColor;

void main()
{
    vec3 surface = MainColor().rgb * Color.rgb * mix(vec3(1.0), _Color.rgb, Color.a);
    surface = mix(surface, vec3(dot(surface, vec3(0.3, 0.59, 0.11))) * 0.6 + 0.25, _Gray);
    vec3 normal = normalize(WorldNormal), eye = normalize(CameraPosition - WorldPosition);
    float lit = smoothstep(-0.55, 0.75, dot(normal, _LightDirection.xyz));
    vec3 shade = _Ambient.rgb * vec3(1.2, 1.05, 1.45) + 0.14;
    vec3 light = mix(shade, _Ambient.rgb * 0.6 + _LightColor.rgb * 0.78, lit);
    float rim = pow(1.0 - max(dot(normal, eye), 0.0), 3.0) * max(normal.y, 0.0) * 0.35;   // the sky's light on shoulders and hats
    Result = vec4(surface * light + rim * light + _Emission.rgb, _Color.a);
}
