// Toys in soft light, as "Soft" shows them; what is far away, and what lies deep below the road, goes over into the colour of the air.
#pragma queue 2000
#pragma property _Color 1 1 1 1
#pragma property _Emission 0 0 0 0
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
#pragma property _ZWrite 1
#pragma property _Cull 2
#pragma property _Far 330
uniform vec4 _Color;
uniform vec4 _Emission;
uniform float _Far;                 // where only a seventh of a thing's own colour is left
uniform vec4 _AirAhead;              // of the time of day: at the height of the eye, above and below
uniform vec4 _AirAbove;
uniform vec4 _AirBelow;
uniform vec4 _Ambient;
uniform vec4 _LightDirection;       // towards the light
uniform vec4 _LightColor;

void main()
{
    vec3 surface = MainColor().rgb * Color.rgb * mix(vec3(1.0), _Color.rgb, Color.a);
    vec3 normal = normalize(WorldNormal), way = WorldPosition - CameraPosition;
    float distance = length(way);
    way /= distance;
    float lit = smoothstep(-0.55, 0.75, dot(normal, _LightDirection.xyz));
    vec3 shade = _Ambient.rgb * vec3(1.2, 1.05, 1.45) + 0.14;
    vec3 light = mix(shade, _Ambient.rgb * 0.6 + _LightColor.rgb * 0.78, lit);
    vec3 air = mix(_AirAhead.rgb, way.y > 0.0 ? _AirAbove.rgb : _AirBelow.rgb, min(abs(way.y) * 3.5, 1.0));
    float haze = 1.0 - exp(-pow(distance / _Far, 1.5) * 2.0);
    Result = vec4(mix(surface * light + _Emission.rgb, air, haze), _Color.a);
}
