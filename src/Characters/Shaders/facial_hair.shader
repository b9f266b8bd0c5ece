shader Custom/FacialHair
queue 2460
property _ColorBase Color 0.20 0.12 0.08 1
property _ColorR Color 0.33 0.20 0.12 1
property _ColorG Color 0.12 0.07 0.05 1
property _ColorB Color 0.45 0.29 0.17 1
property _AlbedoShadowColor Color 0.10 0.06 0.04 1
property _AlbedoMidtoneColor Color 0.22 0.13 0.08 1
property _AlbedoHighlightColor Color 0.42 0.28 0.17 1
property _AlbedoTransparency Texture white main
property _MetallicSmoothness Texture white
property _NormalAO Texture normal
property _RGBAMask Texture black
// Layers hide what lies behind them, or the hairs below the chin would be drawn over those in front of it.
pass Forward blend Alpha cull None depth Write
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
out vec4 color;
uniform vec4 _AlbedoShadowColor;
uniform vec4 _AlbedoMidtoneColor;
uniform vec4 _AlbedoHighlightColor;
uniform sampler2D _AlbedoTransparency;
uniform sampler2D _MetallicSmoothness;
uniform sampler2D _NormalAO;
void main()
{
    vec4 albedo = texture(_AlbedoTransparency, uv);
    if (albedo.a < 0.01) discard;
    // Dark places of the picture take the shadow's colour, bright ones the highlight's.
    float bright = sqrt(dot(albedo.rgb, vec3(0.2126, 0.7152, 0.0722)));
    Surface s = plainSurface();
    s.albedo = bright < 0.5 ? mix(_AlbedoShadowColor.rgb, _AlbedoMidtoneColor.rgb, bright * 2.0)
        : mix(_AlbedoMidtoneColor.rgb, _AlbedoHighlightColor.rgb, bright * 2.0 - 1.0);
    vec4 normalAO = texture(_NormalAO, uv);
    vec2 xy = normalAO.rg * 2.0 - 1.0;
    s.normal = bumped(vec3(xy, sqrt(max(1.0 - dot(xy, xy), 0.05))));
    s.occlusion = normalAO.b;
    s.smoothness = texture(_MetallicSmoothness, uv).a * 0.4;
    // Like other short hairs it takes in the light around it, and is no darker in the shade than the skin on which it lies.
    s.emission = s.occlusion * s.albedo * ambientFrom(s.normal);
    s.fill = vec3(0.5);
    color = finished(s, albedo.a);
}
