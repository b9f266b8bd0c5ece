shader Engine/Lit
queue 2000
property _Color Color 1 1 1 1
property _MainTex Texture white main
property _NormalMap Texture normal
property _NormalStrength Float 1
property _MetallicSmoothness Texture white
property _Metallic Float 0
property _Smoothness Float 0.35
property _EmissionMap Texture white
property _Emission Color 0 0 0 1
property _Cutoff Float 0
property _Cloth Float 0
pass Forward
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
out vec4 color;
uniform vec4 _Color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform sampler2D _NormalMap;
uniform float _NormalStrength;
uniform sampler2D _MetallicSmoothness;
uniform float _Metallic;
uniform float _Smoothness;
uniform sampler2D _EmissionMap;
uniform vec4 _Emission;
uniform float _Cutoff;
uniform float _Cloth;           // 1 for what people wear
void main()
{
    vec2 at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    vec4 base = texture(_MainTex, at) * _Color * tint;
    if (base.a < _Cutoff) discard;
    Surface s = plainSurface();
    s.albedo = base.rgb;
    s.normal = bumped(unpackNormal(texture(_NormalMap, at), _NormalStrength));
    vec4 ms = texture(_MetallicSmoothness, at);
    s.metallic = ms.r * _Metallic;
    s.smoothness = ms.a * _Smoothness;
    s.emission = _Emission.rgb * texture(_EmissionMap, at).rgb;
    s.fill = _Cloth * clothFill(s.albedo);
    color = finished(s, base.a);
}
