shader Engine/Canvas
queue 3000
space Display
property _MainTex Texture white main
property _Color Color 1 1 1 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform vec4 _RoundArea; // centre and half size, in pixels; no size is no clip
uniform float _RoundCorner;
void main()
{
    color = texture(_MainTex, uv) * tint * _Color;
    color.a *= sideFade();
#ifdef SHAPE
#ifdef ROUND
    // What is shown there fades out by itself.
    if (color.a < 0.004) discard;
#else
    if (color.a < 0.5) discard;
#endif
#else
    if (_RoundArea.z > 0)
    {
        vec2 outside = abs(gl_FragCoord.xy - _RoundArea.xy) - _RoundArea.zw + _RoundCorner;
        float distance = length(max(outside, 0)) + min(max(outside.x, outside.y), 0) - _RoundCorner;
        color.a *= clamp(0.5 - distance, 0, 1);
    }
#endif
}
