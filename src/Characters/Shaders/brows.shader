shader Custom/Brows
queue 2460
property _Color Color 0.17 0.11 0.08 1
property _MainTex Texture white main
pass Forward blend Alpha cull None depth Test
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
out vec4 color;
uniform vec4 _Color;
uniform sampler2D _MainTex;
void main()
{
    vec4 hair = texture(_MainTex, uv);
    if (hair.a < 0.01) discard;
    Surface s = plainSurface();
    s.albedo = hair.rgb * _Color.rgb;
    s.smoothness = 0.1;
    color = finished(s, hair.a);
}
