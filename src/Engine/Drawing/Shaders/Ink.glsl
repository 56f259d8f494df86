// Stands behind "Soft": a line of ink around the whole, equally wide from near and far.
#pragma property _Line 0.0036
#pragma pass
#pragma cull 1
uniform float _Line;                // as a share of half the picture's height
#pragma vertex
void main()
{
    Put(Position);
    float unit = gl_Position.w / length(vec3(ViewProjection[0].y, ViewProjection[1].y, ViewProjection[2].y));
    gl_Position = ViewProjection * vec4(WorldPosition + normalize(WorldNormal) * unit * _Line, 1.0);
}
#pragma fragment
void main()
{
    Result = vec4(0.17, 0.125, 0.18, 1.0);
}
