shader Custom/Regions
queue 2000
property _UserColor Color 1 1 1 1
property _AlbedoTransparency Texture white main
property _MetallicSmoothness Texture black
property _Emissive Texture black
property _EmissiveGain Float 0
property _Normal Texture normal
property _RGBAMask Texture black
property _CustomColors Float 0
property _GlitterTiling Float 0
property _DecalAlbedoTransparency Texture black
property _Area1Color Color 1 1 1 1
property _Area1PatternTexture Texture black
property _Area1PatternScale Float 1
property _Area1PatternRotation Float 0
property _Area1PatternOffset Vector 0 0 0 0
property _Area1PatternHue Float 0
property _Area1PatternSaturation Float 1
property _Area1PatternGain Float 0
property _Area1PatternDuotone Float 0
property _Area1PatternDuoColor1 Color 1 1 1 1
property _Area1PatternDuoColor2 Color 1 1 1 1
property _Area1PatternDuoContrast Float 1
property _Area1PatternWholeAt Float 0
property _Area1PatternFrontRight Vector 0.5 0.5 0 0.5
property _Area1PatternFrontLeft Vector 0.5 0.5 0 0.5
property _Area1Material Texture white
property _Area1MaterialScale Float 1
property _Area1MaterialRotation Float 0
property _Area1MaterialOffset Vector 0 0 0 0
property _Area2Color Color 1 1 1 1
property _Area2PatternTexture Texture black
property _Area2PatternScale Float 1
property _Area2PatternRotation Float 0
property _Area2PatternOffset Vector 0 0 0 0
property _Area2PatternHue Float 0
property _Area2PatternSaturation Float 1
property _Area2PatternGain Float 0
property _Area2PatternDuotone Float 0
property _Area2PatternDuoColor1 Color 1 1 1 1
property _Area2PatternDuoColor2 Color 1 1 1 1
property _Area2PatternDuoContrast Float 1
property _Area2PatternWholeAt Float 0
property _Area2PatternFrontRight Vector 0.5 0.5 0 0.5
property _Area2PatternFrontLeft Vector 0.5 0.5 0 0.5
property _Area2Material Texture white
property _Area2MaterialScale Float 1
property _Area2MaterialRotation Float 0
property _Area2MaterialOffset Vector 0 0 0 0
property _Area3Color Color 1 1 1 1
property _Area3PatternTexture Texture black
property _Area3PatternScale Float 1
property _Area3PatternRotation Float 0
property _Area3PatternOffset Vector 0 0 0 0
property _Area3PatternHue Float 0
property _Area3PatternSaturation Float 1
property _Area3PatternGain Float 0
property _Area3PatternDuotone Float 0
property _Area3PatternDuoColor1 Color 1 1 1 1
property _Area3PatternDuoColor2 Color 1 1 1 1
property _Area3PatternDuoContrast Float 1
property _Area3PatternWholeAt Float 0
property _Area3PatternFrontRight Vector 0.5 0.5 0 0.5
property _Area3PatternFrontLeft Vector 0.5 0.5 0 0.5
property _Area3Material Texture white
property _Area3MaterialScale Float 1
property _Area3MaterialRotation Float 0
property _Area3MaterialOffset Vector 0 0 0 0
property _Area4Color Color 1 1 1 1
property _Area4PatternTexture Texture black
property _Area4PatternScale Float 1
property _Area4PatternRotation Float 0
property _Area4PatternOffset Vector 0 0 0 0
property _Area4PatternHue Float 0
property _Area4PatternSaturation Float 1
property _Area4PatternGain Float 0
property _Area4PatternDuotone Float 0
property _Area4PatternDuoColor1 Color 1 1 1 1
property _Area4PatternDuoColor2 Color 1 1 1 1
property _Area4PatternDuoContrast Float 1
property _Area4PatternWholeAt Float 0
property _Area4PatternFrontRight Vector 0.5 0.5 0 0.5
property _Area4PatternFrontLeft Vector 0.5 0.5 0 0.5
property _Area4Material Texture white
property _Area4MaterialScale Float 1
property _Area4MaterialRotation Float 0
property _Area4MaterialOffset Vector 0 0 0 0
property _DistressedAlbedoTransparency Texture white
property _DistressedColorTint Color 1 1 1 1
property _DistressedInnerColor Color 1 1 1 1
property _DistressedHoles Texture black
property _DistressedMetallicSmoothness Texture black
property _DistressedEmissive Texture black
property _DistressedEmissiveGain Float 0
property _DistressedNormal Texture normal
property _DistressedRGBAMask Texture black
property _DistressedScale Float 1
property _DistressedShadowPower Float 0
property _DistressedRotation Float 0
property _DistressedOffset Vector 0 0 0 0
property _DistressedPatternTexture Texture black
property _DistressedPatternScale Float 1
property _DistressedPatternRotation Float 0
property _DistressedPatternOffset Vector 0 0 0 0
property _DistressedMaterial Texture white
property _DistressedMaterialScale Float 1
property _DistressedMaterialRotation Float 0
property _DistressedMaterialOffset Vector 0 0 0 0
property _Cutoff Float 0.5
property _ChannelExport Float 0
pass Forward cull None coverage On
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
#include region_color
out vec4 color;
uniform float _Cutoff;
void main()
{
    vec4 base = regionColor(uv);
    float cover = covered(base.a, _Cutoff);
    if (cover <= 0.0) discard;
    vec4 ms = texture(_MetallicSmoothness, uv);
    Surface s = plainSurface();
    s.albedo = base.rgb * tint.rgb;
    s.normal = bumped(unpackNormal(texture(_Normal, uv), 1.0)) * (gl_FrontFacing ? 1.0 : -1.0);
    s.metallic = ms.r;
    s.smoothness = ms.a;
    s.emission = texture(_Emissive, uv).rgb * _EmissiveGain;
    s.fill = clothFill(s.albedo);
    color = finished(s, cover);
}
pass Export cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform float _ChannelExport;
#include region_color
void main()
{
    int map = int(_ChannelExport + 0.5);
    if (map == 0) color = regionColor(uv);
    else if (map == 1) color = vec4(texture(_Normal, uv).rgb, 1);
    else if (map == 2) color = vec4(texture(_MetallicSmoothness, uv).rrr, 1);
    else if (map == 3) color = vec4(texture(_MetallicSmoothness, uv).aaa, 1);
    else if (map == 4) color = vec4(texture(_Emissive, uv).rgb * _EmissiveGain, 1);
    else color = vec4(0, 0, 0, 1);
}
