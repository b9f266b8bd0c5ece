shader Engine/Canvas
queue 3000
space Display
property _MainTex Texture white main
property _Color Color 1 1 1 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform vec4 _Color;
void main()
{
    color = texture(_MainTex, uv) * tint * _Color;
#ifdef SHAPE
    if (color.a < 0.5) discard;
#endif
}
