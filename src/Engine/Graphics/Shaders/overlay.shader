shader Engine/Overlay
property _MainTex Texture black main
property _Color Color 1 1 1 1
property _Amount Float 1
property _Vignette Vector 0 0 0 0
pass Glow blend Screen cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Amount;
// It lightens, and never burns out what is bright already.
void main() { color = vec4(min(texture(_MainTex, uv).rgb * _Color.rgb * _Amount, 1.0), 0); }
pass Vignette blend Alpha cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform vec4 _Color;
#include vignette
void main() { color = vec4(_Color.rgb, vignette(uv) * _Color.a); }
