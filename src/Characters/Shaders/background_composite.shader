shader Custom/BackgroundComposite
property _MainTex Texture black main
property _Background Texture white
pass Draw cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform sampler2D _Background;

void main()
{
    vec4 frame = texture(_MainTex, uv);
    vec4 behind = texture(_Background, uv);
    float alpha = frame.a + behind.a * (1.0 - frame.a);
    color = vec4((frame.rgb * frame.a + behind.rgb * behind.a * (1.0 - frame.a)) / max(alpha, 0.001), alpha);
}
