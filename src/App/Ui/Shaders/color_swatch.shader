shader Custom/FourColorSwatch
queue 3000
space Display
property _MainTex Texture white main
property _ColorBase Color 1 1 1 1
property _ColorR Color 1 1 1 1
property _ColorG Color 1 1 1 1
property _ColorB Color 1 1 1 1
property _Border Float 0
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform vec4 _ColorBase;
uniform vec4 _ColorR;
uniform vec4 _ColorG;
uniform vec4 _ColorB;

void main()
{
    vec2 at = uv - 0.5;
    float away = length(at) * 2.0;
    float soft = fwidth(away);
    // Three locks that swing across the disc.
    float across = at.x + at.y * 0.35 + 0.06 * sin(at.y * 7.0);
    vec4 shown = _ColorBase;
    shown = mix(shown, _ColorR, smoothstep(soft, 0.0, abs(across + 0.24) - 0.07));
    shown = mix(shown, _ColorG, smoothstep(soft, 0.0, abs(across) - 0.07));
    shown = mix(shown, _ColorB, smoothstep(soft, 0.0, abs(across - 0.24) - 0.07));
    color = vec4(shown.rgb, shown.a * (1.0 - smoothstep(1.0 - soft, 1.0, away))) * tint;
    color.a *= sideFade();
}
