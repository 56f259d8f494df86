// A sky without a picture: three colours that run into each other.
#pragma property _Top 0.24 0.48 0.80 1
#pragma property _Horizon 0.78 0.88 0.95 1
#pragma property _Ground 0.36 0.35 0.34 1
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
uniform vec4 _Top;
uniform vec4 _Horizon;
uniform vec4 _Ground;

void main()
{
    float height = normalize(WorldNormal).y;
    Result = mix(_Horizon, height > 0.0 ? _Top : _Ground, pow(abs(height), 0.6));
}
