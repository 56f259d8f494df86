#pragma property _Color 1 1 1 1
#pragma tag RenderType Transparent
uniform vec4 _Color;

void main()
{
    Result = MainColor() * Color * _Color;
}
