shader Custom/Skin
queue 2000
property _SkinColor Color 0.86 0.65 0.54 1
property _Detail Texture white main
property _NormalMap Texture normal
property _NormalStrength Float 1
property _MetallicSmoothness Texture white
property _Smoothness Float 0.46
property _Translucency Texture white
property _TranslucencyColor Color 0.86 0.42 0.30 1
property _HeadArea Vector 0 0 0.45 0.45
property _Freckles Texture mask
property _FrecklesColor Color 0.55 0.33 0.22 1
property _Blush Texture mask
property _BlushColor1 Color 1 1 1 1
property _BlushColor2 Color 1 1 1 1
property _BlushColor3 Color 1 1 1 1
property _Eyeshadow Texture mask
property _EyeshadowColor1 Color 1 1 1 1
property _EyeshadowColor2 Color 1 1 1 1
property _EyeshadowColor3 Color 1 1 1 1
property _Lipstick Texture mask
property _LipstickColor1 Color 1 1 1 1
property _LipstickColor2 Color 1 1 1 1
property _LipstickColor3 Color 1 1 1 1
property _FaceGems Texture mask
property _FaceGemsColor1 Color 1 1 1 1
property _FaceGemsColor2 Color 1 1 1 1
property _FaceGemsColor3 Color 1 1 1 1
property _Stickers Texture black
property _Tattoos Texture black
property _Tattoo1PosX Float 0
property _Tattoo1PosY Float 0
property _Tattoo1Rotation Float 0
property _Tattoo1Scale Float 0
property _Tattoo2PosX Float 0
property _Tattoo2PosY Float 0
property _Tattoo2Rotation Float 0
property _Tattoo2Scale Float 0
property _Tattoo3PosX Float 0
property _Tattoo3PosY Float 0
property _Tattoo3Rotation Float 0
property _Tattoo3Scale Float 0
property _Tattoo4PosX Float 0
property _Tattoo4PosY Float 0
property _Tattoo4Rotation Float 0
property _Tattoo4Scale Float 0
property _Tattoo5PosX Float 0
property _Tattoo5PosY Float 0
property _Tattoo5Rotation Float 0
property _Tattoo5Scale Float 0
property _Tattoo6PosX Float 0
property _Tattoo6PosY Float 0
property _Tattoo6Rotation Float 0
property _Tattoo6Scale Float 0
property _Tattoo7PosX Float 0
property _Tattoo7PosY Float 0
property _Tattoo7Rotation Float 0
property _Tattoo7Scale Float 0
property _Tattoo8PosX Float 0
property _Tattoo8PosY Float 0
property _Tattoo8Rotation Float 0
property _Tattoo8Scale Float 0
property _ChannelExport Float 0
pass Forward
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
#include skin_color
#include skin_glow
out vec4 color;
uniform float _NormalStrength;
uniform sampler2D _Translucency;
uniform vec4 _TranslucencyColor;
void main()
{
    Skin skin = skinAt(uv);
    Surface s = plainSurface();
    s.albedo = skin.color;
    s.normal = bumped(unpackNormal(texture(_NormalMap, uv), _NormalStrength));
    s.metallic = skinMetallic(skin);
    s.smoothness = skinSmoothness(skin, uv);
    // Light that goes in and comes out elsewhere: red goes farthest.
    s.scatter = _TranslucencyColor.rgb * _TranslucencyColor.rgb * texture(_Translucency, uv).r * (1.0 - skin.gems) * 0.55;
    // Vertex colours tell how much open space a place sees. Light that stays in a fold turns red, not grey.
    s.albedo *= pow(vec3(tint.r), vec3(0.02, 0.14, 0.16));
    s.occlusion = 0.75 + 0.25 * tint.r;
    s.fill = SKIN_FILL;
    s.horizon = skinHorizon(tint.r, s.normal);
    s.emission = skinGlow(s);
    color = finished(s, 1.0);
}
pass Export cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform float _ChannelExport;
#include skin_color
uniform float _NormalStrength;
uniform sampler2D _Translucency;
uniform vec4 _TranslucencyColor;
void main()
{
    Skin skin = skinAt(uv);
    int map = int(_ChannelExport + 0.5);
    if (map == 0) color = vec4(skin.color, 1);
    else if (map == 1) color = vec4((texture(_NormalMap, uv).rgb - 0.5) * vec3(vec2(_NormalStrength), 1) + 0.5, 1);
    else if (map == 2) color = vec4(vec3(skinMetallic(skin)), 1);
    else if (map == 3) color = vec4(vec3(skinSmoothness(skin, uv)), 1);
    else if (map == 10) color = vec4(_TranslucencyColor.rgb * _TranslucencyColor.rgb * texture(_Translucency, uv).r * (1.0 - skin.gems) * 0.55, 1);
    else color = vec4(0, 0, 0, 1);
}
