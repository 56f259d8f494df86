// What a thing throws onto a square ground, as PlanarShadow says. Each place is darkened once, whatever lies over it.
#pragma queue 2450
#pragma property _Color 0.09 0.05 0.16 0.55
#pragma property _Half 4
#pragma property _Stencil 1
#pragma property _StencilComp 6
#pragma property _StencilOp 2

#pragma vertex
uniform mat4 PlanarProjectMT;
uniform float _ShadowPlaneY;

void main()
{
    Put(Position);
    vec4 thrown = PlanarProjectMT * vec4(WorldPosition, 1.0);
    WorldPosition = vec3(thrown.x / thrown.w, _ShadowPlaneY + 0.01, thrown.z / thrown.w);
    gl_Position = ViewProjection * vec4(WorldPosition, 1.0);
}

#pragma fragment
uniform vec4 _Color;
uniform float _Half;

void main()
{
    if (max(abs(WorldPosition.x), abs(WorldPosition.z)) > _Half) discard;
    Result = _Color;
}
