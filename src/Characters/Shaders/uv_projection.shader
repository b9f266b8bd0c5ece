shader Custom/UvProjection
property _MainTex Texture black main
property _ProjectorUV Vector 0 0 1 1
property _TargetUV Vector 0 0 1 1
pass Draw cull None depth None
vertex
#include vertex
out vec2 uv;
void main()
{
    // The mesh is drawn flat, as it lies on its texture.
    uv = inUv;
    gl_Position = vec4(inUv * 2.0 - 1.0, 0, 1);
}
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _ProjectorUV;          // both: first corner, opposite corner
uniform vec4 _TargetUV;
void main()
{
    vec2 at = (uv - _TargetUV.xy) / (_TargetUV.zw - _TargetUV.xy);
    if (any(lessThan(at, vec2(0))) || any(greaterThan(at, vec2(1)))) discard;
    color = texture(_MainTex, mix(_ProjectorUV.xy, _ProjectorUV.zw, at));
}
