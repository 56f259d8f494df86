// What heroes and backgrounds of battles are drawn with: in a colour, greyed, or dissolving from the edges of a burn.
#pragma property _Color 1 1 1 1
#pragma property _Grayness 0
#pragma property _EnableGray 0
#pragma property _UseDissolve 0
#pragma property _SliceAmount 0
#pragma property _BurnSeed 0 0 0 0
#pragma property _BurnScale 3.2
#pragma keywords GRAY_ON DISSOLVE_ON
#pragma tag RenderType Transparent
#pragma vertex
uniform vec4 _Color;

void main()
{
    Put(Position);
    Color *= _Color;
}

#pragma fragment
uniform float _Grayness, _SliceAmount, _BurnScale;
uniform vec4 _BurnSeed;

#ifdef DISSOLVE_ON
float Chance(vec2 p)
{
    return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453);
}

float Noise(vec2 p)
{
    vec2 cell = floor(p), f = fract(p);
    f *= f * (3.0 - 2.0 * f);
    return mix(mix(Chance(cell), Chance(cell + vec2(1.0, 0.0)), f.x), mix(Chance(cell + vec2(0.0, 1.0)), Chance(cell + vec2(1.0)), f.x), f.y);
}
#endif

void main()
{
    Result = MainColor() * Color;

    // Cards switch the keyword only for the whole; a part of it shows without.
    float gray = _Grayness;
#ifndef GRAY_ON
    gray = gray < 1.0 ? gray : 0.0;
#endif
    Result.rgb = mix(Result.rgb, vec3(dot(Result.rgb, vec3(0.3, 0.59, 0.11))), gray);

#ifdef DISSOLVE_ON
    // By the place in the world: what lies over each other goes together.
    vec2 p = WorldPosition.xy * _BurnScale + _BurnSeed.xy;
    float left = Noise(p * 3.0) * 0.5 + Noise(p * 7.0 + 17.0) * 0.3 + Noise(p * 16.0 + 5.0) * 0.2 + 0.001 - _SliceAmount * 1.12;
    if (left < 0.0) discard;
    float glow = _SliceAmount > 0.0 ? 1.0 - smoothstep(0.0, 0.11, left) : 0.0;
    Result.rgb = mix(Result.rgb, mix(vec3(0.85, 0.24, 0.16), vec3(1.0, 0.88, 0.55), glow * glow), smoothstep(0.0, 0.5, glow));
#endif
}
