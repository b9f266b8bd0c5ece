shader Custom/ProjectionGuide
queue 3000
property _MainTex Texture black main
property _FrameColor Color 1 1 1 1
pass Forward blend Alpha cull Front depth Test
vertex
#include vertex
out vec2 uv;
void main()
{
    uv = inUv;
    vec4 place = placement() * vec4(inPosition, 1);
    gl_Position = viewProjection * place;
    // Arms hide it, folds of the cloth don't.
    vec4 nearer = viewProjection * (place - vec4(cameraForward.xyz * 0.01, 0));
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _FrameColor;
void main()
{
    vec4 picture = texture(_MainTex, uv);
    vec2 edge = min(uv, 1.0 - uv) / max(fwidth(uv), vec2(1e-5));
    float frame = 1.0 - smoothstep(2.0, 3.0, min(edge.x, edge.y));
    color = mix(picture, _FrameColor, frame * _FrameColor.a);
}
