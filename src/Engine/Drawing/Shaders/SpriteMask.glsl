// Marks where a mask covers the picture, and draws nothing.
#pragma property _ColorMask 0
#pragma property _ZTest 8
#pragma property _StencilOp 2
#pragma property _Cutoff 0.2
uniform float _Cutoff;

void main()
{
    if (MainColor().a < _Cutoff) discard;
    Result = vec4(1.0);
}
