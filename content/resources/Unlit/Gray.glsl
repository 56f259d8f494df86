// A picture without its colours, as controls that can't be used show it.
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
    Result.rgb = vec3(dot(Result.rgb, vec3(0.299, 0.587, 0.114)));
}
