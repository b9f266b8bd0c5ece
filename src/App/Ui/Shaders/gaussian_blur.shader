shader Moxaris/GaussianBlur
property _MainTex Texture white main
property _Radius Float 4
property _Sigma Float 2
property _Way Vector 1 0 0 0
pass Blur cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform float _Radius;
uniform float _Sigma;
uniform vec4 _Way;
void main()
{
    vec4 sum = vec4(0.0);
    float total = 0.0;
    for (float i = -_Radius; i <= _Radius; i += 1.0)
    {
        float weight = exp(-i * i / (2.0 * _Sigma * _Sigma));
        sum += texture(_MainTex, uv + _Way.xy * i) * weight;
        total += weight;
    }
    color = sum / total;
}
