#pragma property _Color 1 1 1 1
#pragma tag RenderType Transparent
#pragma vertex
uniform vec4 _Color;

void main()
{
    Put(Position);
    Color *= _Color;
}

#pragma fragment
void main()
{
    Result = MainColor() * Color;
}
