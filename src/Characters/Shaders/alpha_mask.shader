shader Custom/AlphaMask
property _MainTex Texture black main
pass Draw cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
void main() { color = vec4(texture(_MainTex, uv).aaa, 1); }
