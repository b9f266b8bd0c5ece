shader Engine/Join
space Display
property _MainTex Texture black main
property _Shade Texture black
property _Thrower Vector 0 1 0 -1
property _Cover Float 1
pass Join cull None depth None
vertex
#include fullscreen
fragment
#include scene
#define SHADOW_TAPS 4
#define DEPTH_TAPS 2
#include shadows
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;     // in full light
uniform sampler2D _Shade;       // without the light that throws shadows
uniform sampler2D _Depth;
uniform mat4 _ToWorld;
uniform vec4 _Thrower;          // where the light comes from: a direction and 0, or a place and 1; -1 for none
uniform float _Cover;           // of the background, at least that of everything before it

void main()
{
    vec4 light = texture(_MainTex, uv);
    vec3 shade = texture(_Shade, uv).rgb;
    vec4 place = _ToWorld * vec4(vec3(uv, texture(_Depth, uv).r) * 2.0 - 1.0, 1);
    vec3 position = place.xyz / place.w;
    vec4 seen = shadowMatrix[0] * vec4(position, 1);
    bool isNear = seen.w > 0.0 && all(lessThan(abs(seen.xy), seen.ww));
    vec3 n = normalize(cross(dFdy(position), dFdx(position)));
    float lit = 1.0;
    // Most of a picture has no shadow that could be found.
    float isAsked = isNear && _Thrower.w >= 0.0 && any(greaterThan(abs(light.rgb - shade), vec3(0.01))) ? 1.0 : 0.0;
    for (int turn = shared4(vec2(isAsked)).x > 0.0 ? 1 : 0; turn > 0; turn--)
    {
        vec3 way = normalize(_Thrower.xyz - position * _Thrower.w);
        lit = shadowAt(0, position, way, n, dot(n, way));
    }
    color = vec4(mix(shade, light.rgb, lit), max(light.a < 0.5 ? light.a : 1.0, _Cover));
}
