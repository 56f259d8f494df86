// Surfaces in the light of the scene's lamps (Light), or in the light that was baked for them.
#pragma queue 2000
#pragma property _Color 1 1 1 1
#pragma property _Emission 0 0 0 0
#pragma property _Shine 0
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1
#pragma property _Cull 2
#pragma property _Lightmap white
#pragma property _LightmapDirection white
#pragma property _Lightmap_ST 1 1 0 0
#pragma property _LightmapOn 0
uniform vec4 _Color;
uniform vec4 _Emission;
uniform float _Shine;               // 0 is dull, 1 a mirror-like spot of the light
uniform vec4 _Ambient;
uniform vec4 _LightDirection;       // towards the light
uniform vec4 _LightColor;
uniform sampler2D _Lightmap;
uniform sampler2D _LightmapDirection;
uniform vec4 _Lightmap_ST;
uniform float _LightmapOn;          // 2 with directions

void main()
{
    vec4 surface = MainColor() * Color * _Color;
    vec3 normal = normalize(gl_FrontFacing ? WorldNormal : -WorldNormal);
    vec3 light = _Ambient.rgb + _LightColor.rgb * max(dot(normal, _LightDirection.xyz), 0.0);
    vec2 baked = UV2 * _Lightmap_ST.xy + _Lightmap_ST.zw;
    if (_LightmapOn > 0.5) light = texture(_Lightmap, baked).rgb;
    if (_LightmapOn > 1.5) light *= 0.5 + dot(normal, texture(_LightmapDirection, baked).xyz * 2.0 - 1.0);
    vec3 halfway = normalize(_LightDirection.xyz + normalize(CameraPosition - WorldPosition));
    vec3 spot = _LightColor.rgb * _Shine * pow(max(dot(normal, halfway), 0.0), 48.0);
    Result = vec4(surface.rgb * light + spot + _Emission.rgb, surface.a);
}
