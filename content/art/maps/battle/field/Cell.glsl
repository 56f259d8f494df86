// The ground of a cell, in the colour of its side: rays behind the hero's shoulders, and dusk where nobody stands any more. It marks the
// cell for all that is cut by it.
#pragma property _Color 1 1 1 1
#pragma property _Lit 0
#pragma property _ShowFog 0
#pragma property _ZTest 8
#pragma property _StencilOp 2
uniform vec4 _Color;
uniform float _Lit;

void main()
{
    vec2 way = UV - vec2(0.5, 0.45);
    float near = clamp(1.0 - length(way) * 1.15, 0.0, 1.0);
    float ray = smoothstep(-0.12, 0.12, sin(atan(way.x, way.y) * 12.0));
    vec3 color = _Color.rgb * mix(0.42, 1.0, near) * mix(1.0, 1.25, ray * near);
    vec3 dusk = mix(vec3(dot(color, vec3(0.3, 0.6, 0.1))), color, 0.45) * 0.4;
    color = mix(dusk, color, _Lit);
    Result = texture(_MainTex, UV) * vec4(color, 1.0);
}
