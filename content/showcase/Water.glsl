// Still water that mirrors what MirrorCamera sees, with small waves, and rings where it was touched.
#pragma queue 2500
#pragma property _Reflection black
#pragma property _Deep 0.02 0.05 0.13 1
#pragma property _Far 48
#pragma property _Ring0 0 0 -100 0
#pragma property _Ring1 0 0 -100 0
#pragma property _Ring2 0 0 -100 0
#pragma property _Ring3 0 0 -100 0

#pragma vertex
out vec3 Place;
void main()
{
    Put(Position);
    Place = gl_Position.xyw;
}

#pragma fragment
in vec3 Place;
uniform sampler2D _Reflection;
uniform vec4 _Deep;
uniform float _Far;
uniform vec4 _Ring0, _Ring1, _Ring2, _Ring3; // x, z, when it began

vec2 Slope(vec2 p, float t)
{
    vec2 s = vec2(0.0);
    s += vec2(0.6, 0.8) * cos(dot(p, vec2(0.6, 0.8)) * 2.1 + t * 1.3);
    s += vec2(-0.8, 0.6) * cos(dot(p, vec2(-0.8, 0.6)) * 3.3 + t * 1.7) * 0.7;
    s += vec2(0.1, 1.0) * cos(dot(p, vec2(0.1, 1.0)) * 5.9 - t * 2.3) * 0.5;
    s += vec2(0.9, 0.4) * cos(dot(p, vec2(0.9, 0.4)) * 9.7 + t * 3.1) * 0.3;
    return s;
}

vec2 Ring(vec4 ring, vec2 p)
{
    vec2 away = p - ring.xy;
    float distance = length(away) + 0.001, age = _Time.x - ring.z;
    float front = distance - age * 2.2;
    return away / distance * sin(front * 7.0) * exp(-front * front * 1.5) * exp(-age * 0.9) * 6.0;
}

void main()
{
    vec2 p = WorldPosition.xz;
    float distance = length(WorldPosition - CameraPosition);
    vec2 slope = Slope(p, _Time.x) + Ring(_Ring0, p) + Ring(_Ring1, p) + Ring(_Ring2, p) + Ring(_Ring3, p);
    vec2 screen = Place.xy / Place.z * 0.5 + 0.5;
    vec2 seen = vec2(screen.x + slope.x * 0.004, 1.0 - screen.y + abs(slope.y) * 0.012 * (0.3 + 2.0 / distance));
    vec3 mirrored = texture(_Reflection, seen).rgb;

    float grazing = clamp(1.0 - (CameraPosition.y - WorldPosition.y) / distance, 0.0, 1.0);
    float mirror = mix(0.08, 0.92, pow(grazing, 4.0));
    vec3 color = mix(_Deep.rgb, mirrored, mirror);
    color += max(slope.y - 1.35, 0.0) * vec3(0.10, 0.09, 0.12) * smoothstep(30.0, 5.0, distance);
    Result = vec4(color, smoothstep(_Far, _Far * 0.8, WorldPosition.z) * 0.999);
}
