shader Custom/Hair
queue 2450
property _ColorBase Color 0.20 0.12 0.08 1
property _ColorR Color 0.33 0.20 0.12 1
property _ColorG Color 0.12 0.07 0.05 1
property _ColorB Color 0.45 0.29 0.17 1
property _AlbedoShadowColor Color 0.10 0.06 0.04 1
property _AlbedoMidtoneColor Color 0.22 0.13 0.08 1
property _AlbedoHighlightColor Color 0.42 0.28 0.17 1
property _AlbedoControlTexture Texture white main
property _FlowMapTexture Texture normal
property _NormalMapTexture Texture normal
property _Cutoff Float 0.35
pass Forward cull None coverage On
vertex
#include vertex
#include surface_vertex
fragment
#define STRANDS
#include scene
#include lighting
#include hair_surface
void main()
{
    vec4 control = texture(_AlbedoControlTexture, uv);
#ifdef SHADE_APART
    // Single hairs at the tips would be dots.
    control.a = min(control.a, texture(_AlbedoControlTexture, uv, 1.0).a);
#endif
    float cover = covered(control.a, SOLID);
    if (stops(cover <= 0.0)) discard;
    color = hair(control.rgb, cover);
    if (cover <= 0.0) discard;
}
pass Edges blend Alpha cull None
vertex
#include vertex
#include surface_vertex
fragment
#define STRANDS
#include scene
#include lighting
#include hair_surface
void main()
{
    vec4 control = texture(_AlbedoControlTexture, uv);
    bool isLeftOut = control.a < 0.01 || covered(control.a, SOLID) >= 1.0;
    if (stops(isLeftOut)) discard;
    color = hair(control.rgb, control.a);
    if (isLeftOut) discard;
}
