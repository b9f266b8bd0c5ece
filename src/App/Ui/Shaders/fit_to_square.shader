shader Custom/FitToSquare
property _MainTex Texture black main
property _Aspect Float 1
pass Draw cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform float _Aspect;

void main()
{
    vec2 at = (uv - 0.5) * vec2(max(1.0, 1.0 / _Aspect), max(1.0, _Aspect)) + 0.5;
    bool isInside = all(greaterThanEqual(at, vec2(0))) && all(lessThanEqual(at, vec2(1)));
    color = isInside ? texture(_MainTex, at) : vec4(0);
}
