// What every shader of the engine can use. Both stages:
uniform mat4 ViewProjection;
uniform mat4 ObjectToWorld;
uniform vec3 CameraPosition;
uniform vec4 _Time;                 // game time in seconds, this frame's time, real time, frame number

#ifdef VERTEX
layout(location = 0) in vec3 Position;
layout(location = 1) in vec4 VertexColor;
layout(location = 2) in vec2 VertexUV;
layout(location = 4) in vec3 Normal;
layout(location = 5) in vec2 VertexUV2;
uniform vec4 _MainTex_ST;

out vec4 Color;
out vec2 UV;
out vec2 UV2;
out vec3 WorldPosition;
out vec3 WorldNormal;

// Places a vertex given in the object's own coordinates and hands everything on to the fragment stage.
void Put(vec3 position)
{
    vec4 world = ObjectToWorld * vec4(position, 1.0);
    gl_Position = ViewProjection * world;
    WorldPosition = world.xyz;
    WorldNormal = mat3(ObjectToWorld) * Normal;
    Color = VertexColor;
    UV2 = VertexUV2;
    UV = VertexUV * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec4 Color;                      // of the vertex
in vec2 UV;                         // on the main texture; 0 to 1 only in shaders that name _MainTex
in vec2 UV2;
in vec3 WorldPosition;
in vec3 WorldNormal;
out vec4 Result;

// The main texture's colour here. A shader that asks for no more is drawn in batches of many pictures, which share a texture;
// one that names _MainTex gets each picture as a texture of its own.
uniform sampler2D _MainTex;
#ifdef SHOWS_DRAWN
vec4 Drawn(vec2 place)              // stands for texture(_MainTex, place) too
{
    vec4 color = texture(_MainTex, place);
    float alpha = max(color.a, 1.0 / 4096.0);   // light that fell on nothing has none
    return vec4(color.rgb / alpha, alpha);
}
vec4 MainColor() { return Drawn(UV); }
#else
vec4 MainColor() { return texture(_MainTex, UV); }
#endif
#define main Shade
#endif
