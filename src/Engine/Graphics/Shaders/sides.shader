shader Engine/Sides
property _MainTex Texture black main
pass Cover cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;
// What is open anywhere along an edge is open all along it.
void main()
{
    color = texture(_MainTex, uv);
    for (float y = 0.5; y < _MainTex_TexelSize.w; y++) color.a = min(color.a, textureLod(_MainTex, vec2(uv.x, y * _MainTex_TexelSize.y), 0.0).a);
}
pass Sides blend Alpha cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
void main() { color = texture(_MainTex, vec2(uv.x < 0.5 ? 0.125 : 0.875, uv.y)); }
