shader Custom/FilledChip
queue 3000
space Display
property _MainTex Texture white main
property _Fill Float 1
property _ColorA Color 1 1 1 1
property _ColorB Color 1 1 1 1
property _BlendWidth Float 0.1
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
    // At 0 nothing is filled and at 1 all is, however wide the blend.
    float soft = max(_BlendWidth, fwidth(uv.x));
    float edge = mix(-soft, 1.0 + soft, _Fill);
    color = mix(_ColorA, _ColorB, smoothstep(edge - soft, edge + soft, uv.x)) * texture(_MainTex, uv) * tint;
}
