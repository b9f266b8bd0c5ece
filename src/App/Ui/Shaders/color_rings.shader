shader Moxaris/ColorPresetIcon
queue 3000
space Display
property _MainTex Texture white main
property _InnerColor Color 1 1 1 1
property _MidColor Color 1 1 1 1
property _OuterColor Color 1 1 1 1
property _BorderColor Color 1 1 1 1
property _Border Float 0.1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform vec4 _InnerColor;
uniform vec4 _MidColor;
uniform vec4 _OuterColor;
uniform vec4 _BorderColor;
uniform float _Border;

const float RING = 0.17;

void main()
{
    // The lower the number, the fewer rings lie around the disc: one at -1.81, two at -0.39, three at 0.1.
    float rings = _Border < -1.1 ? 1.0 : _Border < -0.14 ? 2.0 : 3.0;
    float away = length(uv - 0.5) * 2.0;
    float soft = fwidth(away);
    float disc = 1.0 - rings * RING;
    vec4 shown = mix(_InnerColor, _MidColor, smoothstep(disc - soft, disc, away));
    if (rings > 1.0) shown = mix(shown, _OuterColor, smoothstep(disc + RING - soft, disc + RING, away));
    if (rings > 2.0) shown = mix(shown, _BorderColor, smoothstep(disc + 2.0 * RING - soft, disc + 2.0 * RING, away));
    color = vec4(shown.rgb, shown.a * (1.0 - smoothstep(1.0 - soft, 1.0, away))) * tint;
    color.a *= sideFade();
}
