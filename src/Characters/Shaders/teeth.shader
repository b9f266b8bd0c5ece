shader Custom/Teeth
queue 2000
property _MainTex Texture white main
pass Forward cull None
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
out vec4 color;
uniform sampler2D _MainTex;
void main()
{
    Surface s = plainSurface();
    s.albedo = texture(_MainTex, uv).rgb;
    s.smoothness = 0.1;
    // They lie in the shade of the lip, and would be grey there.
    s.emission = s.albedo * ambient[1].rgb * vec3(0.8, 0.7, 0.58);
    s.fill = vec3(0.5);
    color = finished(s, 1.0);
}
