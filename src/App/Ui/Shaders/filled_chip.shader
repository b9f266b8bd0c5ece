shader Custom/FilledChip
queue 3000
space Display
property _MainTex Texture white main
property _Fill Float 1
property _ColorA Color 1 1 1 1
property _ColorB Color 1 1 1 1
property _BlendWidth Float 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform float _Fill;
uniform vec4 _ColorA;
uniform vec4 _ColorB;
uniform float _BlendWidth;

void main()
{
    float pixel = fwidth(uv.x);
    float blend = max(_BlendWidth, pixel) / 2.0;
    color = mix(_ColorA, _ColorB, smoothstep(0.5 - blend, 0.5 + blend, uv.x)) * texture(_MainTex, uv) * tint;
    color.a *= clamp((_Fill - uv.x) / pixel + 0.5, 0.0, 1.0);
}
