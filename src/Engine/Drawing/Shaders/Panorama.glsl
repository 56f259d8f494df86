// A sky whose picture, twice as wide as high, goes once around; its middle lies towards z.
#pragma property _Color 1 1 1 1
#pragma property _Turn 0
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
uniform vec4 _Color;
uniform float _Turn;                // in degrees

void main()
{
    const float half_turn = 3.14159265;
    vec3 way = normalize(WorldNormal);
    vec2 place = vec2(fract(atan(way.x, way.z) / (2.0 * half_turn) + 0.5 - _Turn / 360.0), asin(way.y) / half_turn + 0.5);
    Result = textureLod(_MainTex, place, 0.0) * _Color;
}
