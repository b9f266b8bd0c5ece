shader Custom/OwnColor
queue 3000
space Display
property _MainTex Texture white main
property _Drawn Color 1 1 1 1
property _Own Color 1 1 1 1
property _Makeup Float 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform vec4 _Drawn;
uniform vec4 _Own;
uniform float _Makeup;                      // how much it covers; 1 where there is none

void main()
{
    vec4 picture = texture(_MainTex, uv);
    // What is drawn in warm colours is skin or hair. Where it meets what is cool, a pixel has some of both.
    vec3 warm = min(picture.rgb, _Drawn.rgb * max(picture.r - picture.b, 0.0) / (_Drawn.r - _Drawn.b));
    float makeup = _Makeup < 1.0 ? min((1.0 - picture.a) / (1.0 - _Makeup), 1.0) : 0.0;
    vec3 own = min(picture.rgb + (1.0 - makeup) * warm * (_Own.rgb / _Drawn.rgb - 1.0), 1.0);
    color = vec4(own, min(picture.a / _Makeup, 1.0)) * tint;
    color.a *= sideFade();
}
