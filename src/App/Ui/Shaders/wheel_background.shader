shader Custom/WheelBackground
queue 3000
space Display
property _MainTex Texture white main
property _BendAngle Float 0
property _TopBorder Vector 0 0 0 0
property _BottomBorder Vector 0 0 0 0
property _Corners Vector 0 0 0 0
property _BorderColor Color 0 0 0 1
property _AssetAreaColor Color 0 0 0 1
pass Canvas blend Alpha cull None depth None
vertex
#include canvas_vertex
fragment
#include canvas
uniform float _BendAngle;
uniform vec4 _TopBorder;            // place from the top, half the width, alpha, sharpness
uniform vec4 _BottomBorder;
uniform vec4 _Corners;              // half the way between them, and their radius
uniform vec4 _BorderColor;
uniform vec4 _AssetAreaColor;

void border(inout vec4 shown, vec4 line, float down)
{
    float soft = max(line.y * (1.0 - line.w), fwidth(down));
    float cover = 1.0 - smoothstep(line.y - soft, line.y + soft, abs(down - line.x));
    shown = mix(shown, vec4(_BorderColor.rgb, 1), cover * line.z * _BorderColor.a);
}

void main()
{
    // How far below the upper edge a place lies; bent, that edge is an arc around a point below.
    vec2 at = vec2(uv.x - 0.5, 1.0 - uv.y);
    float down = at.y;
    if (_BendAngle > 0.0001)
    {
        float radius = 1.0 / _BendAngle;
        down = radius - length(vec2(at.x, radius - at.y));
    }
    float soft = fwidth(down);
    vec4 shown = tint;
    float inside = smoothstep(_TopBorder.x - soft, _TopBorder.x, down) * (1.0 - smoothstep(_BottomBorder.x - soft, _BottomBorder.x, down));
    shown = mix(shown, vec4(_AssetAreaColor.rgb, tint.a), inside * _AssetAreaColor.a);
    border(shown, _TopBorder, down);
    border(shown, _BottomBorder, down);
    float within = _Corners.y > 0.0 ? _Corners.y - length(max(_Corners.y - vec2(down, _Corners.x - abs(at.x)), 0.0)) : down;
    color = vec4(shown.rgb, shown.a * smoothstep(-soft, 0.0, within));
}
