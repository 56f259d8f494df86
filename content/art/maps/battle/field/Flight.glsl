// The picture of a whole cell in flight: it shines from its frame inwards, and smears along its way. The second coordinates tell how near
// a point is to the edges, however the cell leans.
#pragma property _Color 1 1 1 1
#pragma property _LightIntensity 0
#pragma property _BlurFactor 0
uniform vec4 _Color;
uniform float _LightIntensity, _BlurFactor;

void main()
{
    const int Steps = 6;
    float grain = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5; // or each step would be seen
    vec4 sum = vec4(0.0);
    for (int i = -Steps; i <= Steps; i++)
    {
        vec4 part = texture(_MainTex, UV + vec2(0.0, 0.14 * _BlurFactor * (float(i) + grain) / float(Steps)));
        sum += vec4(part.rgb * part.a, part.a);
    }
    Result = vec4(sum.rgb / max(sum.a, 0.001), sum.a / float(2 * Steps + 1)) * _Color;

    vec2 edge = min(UV2, 1.0 - UV2);
    float near = exp(-14.0 * min(edge.x, edge.y));
    Result.rgb += _LightIntensity * (vec3(1.0, 0.85, 0.5) * near * 0.8 + Result.rgb * 0.25);
}
