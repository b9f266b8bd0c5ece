shader Custom/Scene
queue 2000
property _Color Color 1 1 1 1
property _MainTex Texture white main
property _Normal Texture normal
property _MetallicSmoothness Texture white
property _Metallic Float 0
property _Smoothness Float 0.25
property _Emission Color 0 0 0 1
property _EmissionMap Texture white
property _SEETHROUGHDISTANCE Float 0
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
uniform sampler2D _Normal;
uniform sampler2D _MetallicSmoothness;
uniform float _Metallic;
uniform float _Smoothness;
uniform vec4 _Emission;
uniform sampler2D _EmissionMap;
uniform float _SEETHROUGHDISTANCE;
void main()
{
#ifdef _SEETHROUGHENABLED
    // What stands between the camera and the avatar opens up, dot by dot.
    float near = distance(cameraPosition.xyz, position) / max(_SEETHROUGHDISTANCE, 0.001);
    if (near < 1.0 && noise(gl_FragCoord.xy) > near * near) discard;
#endif
    vec2 at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    vec4 ms = texture(_MetallicSmoothness, at);
    Surface s = plainSurface();
    s.albedo = texture(_MainTex, at).rgb * _Color.rgb * tint.rgb;
    s.normal = bumped(unpackNormal(texture(_Normal, at), 1.0));
    s.metallic = ms.r * _Metallic;
    s.smoothness = ms.a * _Smoothness;
    s.emission = _Emission.rgb * texture(_EmissionMap, at).rgb;
    color = finished(s, 1.0);
}
