shader Engine/Finish
property _MainTex Texture black main
property _Blurred Texture black
property _BlurAmount Float 0
property _Bloom Texture black
property _BloomColor Color 1 1 1 1
property _BloomAmount Float 0
property _Color Color 1 1 1 1
property _Tones Vector 0 0 0 0
property _Details Vector 0 0 0 0
property _Parting Vector 0 0 0 0
property _LensDistortion Float 0
property _VignetteColor Color 0 0 0 1
property _Vignette Vector 0 0 0 0
property _Time Float 0
pass Finish cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;
uniform sampler2D _Blurred;
uniform float _BlurAmount;
uniform sampler2D _Bloom;
uniform vec4 _BloomColor;
uniform float _BloomAmount;
uniform vec4 _Color;
uniform vec4 _Tones;            // contrast, brightness, saturation, exposure
uniform vec4 _Details;          // gamma, sharpness
uniform vec4 _Parting;          // offset, towards the edge, glitch
uniform float _LensDistortion;
uniform vec4 _VignetteColor;
#include vignette
uniform float _Time;

float random(float x) { return fract(sin(x * 12.9898) * 43758.5453); }

vec3 seen(vec2 at) { return mix(texture(_MainTex, at).rgb, texture(_Blurred, at).rgb, _BlurAmount); }

void main()
{
    vec2 fromMiddle = uv - 0.5;
    float away = dot(fromMiddle, fromMiddle);
    vec2 at = 0.5 + fromMiddle * (1.0 + _LensDistortion * away);
    if (_Parting.z > 0.0)
    {
        float row = floor(at.y * 24.0) + floor(_Time * 12.0) * 7.0;
        at.x += (random(row) - 0.5) * 0.1 * _Parting.z * step(0.8, random(row + 3.1));
    }
    float alpha = texture(_MainTex, at).a;
    vec3 result = seen(at);
    if (_Parting.x != 0.0 || _Parting.y != 0.0)
    {
        vec2 part = vec2(_Parting.x, 0) * 0.01 + fromMiddle * away * _Parting.y * 0.1;
        result.r = seen(at + part).r;
        result.b = seen(at - part).b;
    }
    if (_Details.y > 0.0)
    {
        vec2 t = _MainTex_TexelSize.xy;
        vec3 around = seen(at + vec2(t.x, 0)) + seen(at - vec2(t.x, 0)) + seen(at + vec2(0, t.y)) + seen(at - vec2(0, t.y));
        result = max(result + (result - around / 4.0) * _Details.y * 2.0, 0.0);
    }
    // Glow lightens; it never burns out what is bright already.
    result += texture(_Bloom, at).rgb * _BloomColor.rgb * _BloomAmount * (1.0 - min(result, 1.0));

    // Tones are set as people see them, in display values.
    result = pow(max(result * exp2(_Tones.w), 0.0), vec3(1.0 / 2.2));
    result = (result - 0.5) * (1.0 + _Tones.x) + 0.5 + _Tones.y;
    result = mix(vec3(dot(result, vec3(0.299, 0.587, 0.114))), result, 1.0 + _Tones.z);
    result = pow(max(result, 0.0), vec3(2.2 * exp2(-_Details.x))) * _Color.rgb;

    result = mix(result, _VignetteColor.rgb, vignette(uv) * _VignetteColor.a);
    color = vec4(result, alpha);
}
