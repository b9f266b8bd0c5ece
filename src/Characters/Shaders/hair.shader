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
out vec4 color;
uniform vec4 _ColorBase;
uniform vec4 _ColorR;
uniform vec4 _ColorG;
uniform vec4 _ColorB;
uniform sampler2D _AlbedoControlTexture;
uniform sampler2D _FlowMapTexture;
uniform sampler2D _NormalMapTexture;
uniform float _Cutoff;
void main()
{
    vec4 control = texture(_AlbedoControlTexture, uv);
    float cover = clamp((control.a - _Cutoff) / max(fwidth(control.a), 0.05) + 0.5, 0.0, 1.0);
    if (cover <= 0.0) discard;
    vec3 weights = control.rgb / max(1.0, control.r + control.g + control.b);
    Surface s = plainSurface();
    s.albedo = _ColorBase.rgb * (1.0 - weights.r - weights.g - weights.b) +
        _ColorR.rgb * weights.r + _ColorG.rgb * weights.g + _ColorB.rgb * weights.b;
    if (!gl_FrontFacing) s.normal = -s.normal;
    vec3 bump = unpackNormal(texture(_NormalMapTexture, uv), 1.0);
    // Blue tells how much the hairs stand up from the skin.
    vec3 flow = texture(_FlowMapTexture, uv).xyz * 2.0 - 1.0;
    s.strand = normalize(mix(along(flow.xy), s.normal, clamp(flow.z, 0.0, 1.0)));
    s.normal = normalize(s.normal + (bumped(bump) - normalize(normal)) * (gl_FrontFacing ? 1.0 : -1.0));
    // Locks are flat: at their edges the light would see a side that real hair does not have.
    vec3 view = viewDirection();
    s.normal = normalize(s.normal + view * max(0.35 - dot(s.normal, view), 0.0));
    // Vertex colours tell how deep in the hair a place is.
    s.albedo *= mix(0.35, 1.0, tint.r);
    s.occlusion = tint.r;
    s.smoothness = 0.55;
    s.scatter = s.albedo * 0.6 + 0.1;
    color = finished(s, cover);
}
