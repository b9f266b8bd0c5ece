shader Custom/AlphaComposite
property _MainTex Texture black main
property _Alpha Texture black
property _Backdrop Color 0.5 0.5 0.5 1
pass Draw cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform sampler2D _Alpha;
uniform vec4 _Backdrop;             // what the frame was drawn before

void main()
{
    vec3 frame = texture(_MainTex, uv).rgb;
    float alpha = texture(_Alpha, uv).a;
    color = alpha <= 0.0 ? vec4(0) : vec4(clamp((frame - _Backdrop.rgb * (1.0 - alpha)) / alpha, 0.0, 1.0), alpha);
}
