shader Custom/Shine
queue 3000
space Display
property _MainTex Texture white main
property _At Float -1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform float _At;

void main()
{
    vec4 shown = texture(_MainTex, uv) * tint;
    // A band of light that leans a little.
    float away = abs(uv.x + 0.3 * uv.y - _At) / 0.18;
    color = vec4(mix(shown.rgb, vec3(1), 0.75 * (1.0 - smoothstep(0.0, 1.0, away))), shown.a);
}
