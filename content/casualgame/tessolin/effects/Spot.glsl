// Covers a picture with a colour, but for a round window in its middle. The window's radius counts heights.
#pragma property _Color 0 0 0 1
#pragma property _Radius 0.3
#pragma property _MaskTex white
#pragma property _MaskTex_ST 1 1 0 0
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
uniform vec4 _Color;
uniform float _Radius;
uniform sampler2D _MaskTex;         // where it is clear, nothing is covered
uniform vec4 _MaskTex_ST;

void main()
{
    vec2 size = vec2(textureSize(_MainTex, 0));
    float away = length((UV - 0.5) * vec2(size.x / size.y, 1.0));
    float covered = smoothstep(_Radius - 0.01, _Radius + 0.01, away) * texture(_MaskTex, UV * _MaskTex_ST.xy + _MaskTex_ST.zw).a;
    vec4 color = texture(_MainTex, UV);
    Result = vec4(mix(color.rgb, _Color.rgb, _Color.a * covered), color.a);
}
