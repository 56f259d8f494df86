#pragma queue 2000
#pragma property _Color 1 1 1 1
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1
#pragma property _Cull 2
uniform vec4 _Color;

void main()
{
    Result = MainColor() * Color * _Color;
}
