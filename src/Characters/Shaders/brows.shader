shader Custom/Brows
queue 2460
property _Color Color 0.17 0.11 0.08 1
property _Glow Float 0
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
uniform float _Glow;
uniform sampler2D _MainTex;
void main()
{
    vec4 hair = texture(_MainTex, uv);
    if (hair.a < 0.01) discard;
    Surface s = plainSurface();
    s.albedo = hair.rgb * _Color.rgb;
    s.smoothness = 0.1;
    // Teeth lie in the shade of the lip, and would be grey there.
    s.emission = s.albedo * ambient[1].rgb * vec3(1.0, 0.88, 0.72) * _Glow;
    s.fill = 0.6 * _Glow;
    color = finished(s, hair.a);
}
