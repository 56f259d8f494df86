// Blurs a picture along one axis, and in its second pass along the other.
#pragma property _BlurSize 1
#pragma property _SrcBlend 1
#pragma property _DstBlend 0
uniform float _BlurSize;

vec4 Blurred(vec2 way)
{
    vec2 by = way * _BlurSize / vec2(textureSize(_MainTex, 0));
    return texture(_MainTex, UV) * 0.4026
        + (texture(_MainTex, UV + by) + texture(_MainTex, UV - by)) * 0.2442
        + (texture(_MainTex, UV + by * 2.0) + texture(_MainTex, UV - by * 2.0)) * 0.0545;
}
#pragma pass
void main() { Result = Blurred(vec2(1.0, 0.0)); }
#pragma pass
void main() { Result = Blurred(vec2(0.0, 1.0)); }
