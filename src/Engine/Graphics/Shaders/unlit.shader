shader Engine/Unlit
queue 2000
property _Color Color 1 1 1 1
property _MainTex Texture white main
pass Forward
vertex
#include vertex
out vec2 uv;
out vec4 tint;
void main()
{
    uv = inUv;
    tint = inColor;
    gl_Position = viewProjection * placement() * vec4(inPosition, 1);
}
fragment
in vec2 uv;
in vec4 tint;
out vec4 color;
#ifdef SHADE_APART
layout(location = 1) out vec4 inShade;
#endif
uniform vec4 _Color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
void main()
{
    color = texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw) * _Color * tint;
#ifdef SHADE_APART
    inShade = color;
#endif
}
