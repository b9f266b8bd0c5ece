shader Custom/Baked
queue 2000
property _AlbedoTransparency Texture white main
property _Normal Texture normal
property _MetallicSmoothness Texture black
property _Emissive Texture black
property _Translucency Texture black
property _Folds Vector 1 1 1 0
property _Glow Float 0
property _TwoSided Float 1
property _Cutoff Float 0.5
property _Cloth Float 0
pass Forward cull None coverage On
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
#include skin_glow
out vec4 color;
uniform sampler2D _AlbedoTransparency;
uniform sampler2D _Normal;
uniform sampler2D _MetallicSmoothness;
uniform sampler2D _Emissive;
uniform sampler2D _Translucency;    // how far each colour of the light goes inside
uniform vec4 _Folds;                // how much vertex colours darken red, green and blue, and the light from around
uniform float _Glow;                // 1 for skin
uniform float _TwoSided;
uniform float _Cutoff;
uniform float _Cloth;
void main()
{
    vec4 base = texture(_AlbedoTransparency, uv);
    float cover = covered(base.a, _Cutoff);
    if (cover <= 0.0 || !gl_FrontFacing && _TwoSided < 0.5) discard;
    vec4 ms = texture(_MetallicSmoothness, uv);
    Surface s = plainSurface();
    s.albedo = base.rgb * pow(tint.rgb, _Folds.rgb);
    s.normal = bumped(unpackNormal(texture(_Normal, uv), 1.0)) * (gl_FrontFacing ? 1.0 : -1.0);
    s.metallic = ms.r;
    s.smoothness = ms.a;
    s.emission = texture(_Emissive, uv).rgb;
    if (_Glow > 0.0) s.emission += skinGlow(s);
    s.scatter = texture(_Translucency, uv).rgb;
    s.occlusion = 1.0 - _Folds.w * (1.0 - tint.r);
    s.fill = _Cloth * clothFill(s.albedo) + _Glow * SKIN_FILL;
    s.horizon = _Glow * skinHorizon(tint.r, s.normal);
    color = finished(s, cover);
}
