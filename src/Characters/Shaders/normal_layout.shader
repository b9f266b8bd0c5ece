shader Moxaris/Utils/RGB to AG Normal
property _MainTex Texture normal main
pass Convert cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
void main()
{
    vec3 n = texture(_MainTex, uv).rgb;
    color = vec4(1, n.g, 1, n.r);
}
