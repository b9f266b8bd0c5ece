shader Engine/CloseUp
space Display
property _MainTex Texture black main
property _Place Vector 0 0 1 1
pass CloseUp blend Premultiplied cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _Place;            // its lower left corner and its size, in parts of the picture

void main()
{
    vec2 at = (uv - _Place.xy) / _Place.zw;
    vec2 aside = vec2(dFdx(at.x), dFdy(at.y)) / 4.0;
    color = (texture(_MainTex, at + aside) + texture(_MainTex, at - aside)
        + texture(_MainTex, at + vec2(aside.x, -aside.y)) + texture(_MainTex, at + vec2(-aside.x, aside.y))) / 4.0;
    // Nobody sees where it ends.
    vec2 inside = min(at, 1.0 - at);
    color *= clamp(min(inside.x, inside.y) * 16.0, 0.0, 1.0);
}
