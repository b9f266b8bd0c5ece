shader Engine/Blit
property _MainTex Texture white main
pass Copy cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
void main() { color = texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw); }
