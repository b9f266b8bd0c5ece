shader Custom/AlphaVideo
queue 3000
space Display
property _MainTex Texture black main
property _Orientation Float 0
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform float _Orientation;

void main()
{
    // One half of the picture holds the colours, the other one how solid they are: above each other in a portrait
    // video, else side by side.
    vec2 half1 = _Orientation > 0.5 ? vec2(1, 0.5) : vec2(0.5, 1);
    vec2 other = vec2(1) - half1;
    vec3 shown = texture(_MainTex, uv * half1 + (_Orientation > 0.5 ? other : vec2(0))).rgb;
    float alpha = texture(_MainTex, uv * half1 + (_Orientation > 0.5 ? vec2(0) : other)).g;
    color = vec4(shown, alpha) * tint;
}
