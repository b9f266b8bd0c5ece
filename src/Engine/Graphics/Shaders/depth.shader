shader Engine/Depth
property _MainTex Texture white main
property _Cutoff Float 0
pass Shadow cull None depth Write
vertex
#include vertex
out vec2 uv;
void main()
{
    uv = inUv;
    gl_Position = viewProjection * placement() * vec4(inPosition, 1);
}
fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform float _Cutoff;
void main()
{
    if (_Cutoff > 0.0 && texture(_MainTex, uv).a < _Cutoff) discard;
}
pass Front depth Write
vertex
#include vertex
out vec2 uv;
void main()
{
    uv = inUv;
    gl_Position = viewProjection * placement() * vec4(inPosition, 1);
}
fragment
in vec2 uv;
uniform sampler2D _MainTex;
uniform float _Cutoff;
void main()
{
    if (_Cutoff > 0.0 && texture(_MainTex, uv).a < _Cutoff) discard;
}
