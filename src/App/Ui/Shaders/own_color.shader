shader Custom/OwnColor
queue 3000
space Display
property _MainTex Texture white main
property _Drawn Color 1 1 1 1
property _Own Color 1 1 1 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform vec4 _Drawn;
uniform vec4 _Own;

void main()
{
    vec4 picture = texture(_MainTex, uv);
    // What is drawn in warm colours is skin or hair.
    float warm = clamp(6.0 * (picture.r - picture.b) / max(picture.r, 0.01), 0.0, 1.0);
    vec3 own = min(picture.rgb * _Own.rgb / _Drawn.rgb, 1.0);
    color = vec4(mix(picture.rgb, own, warm), picture.a) * tint;
    color.a *= sideFade();
}
