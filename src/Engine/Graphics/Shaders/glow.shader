shader Engine/Glow
property _MainTex Texture black main
property _Cut Vector 0 0 1 0
pass Bright cull None depth None
vertex
#include fullscreen
fragment
#include smaller
uniform vec4 _Cut;
void main()
{
    vec3 seen = smaller();
    float bright = max(seen.r, max(seen.g, seen.b));
    color = vec4(seen * smoothstep(_Cut.x - 0.001, _Cut.x + _Cut.y, bright), 1);
}
pass Smaller cull None depth None
vertex
#include fullscreen
fragment
#include smaller
void main() { color = vec4(smaller(), 1); }
pass Larger blend Alpha cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;
uniform vec4 _Cut;
void main()
{
    vec2 step = _MainTex_TexelSize.xy * _Cut.z;
    vec3 sum = texture(_MainTex, uv).rgb * 4.0;
    for (int x = -1; x <= 1; x++)
        for (int y = -1; y <= 1; y++)
            if (x != 0 || y != 0) sum += texture(_MainTex, uv + vec2(x, y) * step).rgb * (x == 0 || y == 0 ? 2.0 : 1.0);
    color = vec4(sum / 16.0, 0.65 * min(_Cut.z, 1.0));
}
