shader Moxaris/Utils/Texture Channel Mapper
property _MainTex Texture white main
property _ChannelMask Int 15
property _ROutput Int 0
property _GOutput Int 1
property _BOutput Int 2
property _AOutput Int 3
pass Map cull None depth None mask _ChannelMask
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform int _ROutput, _GOutput, _BOutput, _AOutput;
void main()
{
    vec4 source = texture(_MainTex, uv);
    color = vec4(source[clamp(_ROutput, 0, 3)], source[clamp(_GOutput, 0, 3)], source[clamp(_BOutput, 0, 3)], source[clamp(_AOutput, 0, 3)]);
}
