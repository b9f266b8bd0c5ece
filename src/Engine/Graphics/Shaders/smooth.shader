shader Engine/Smooth
space Display
property _MainTex Texture black main
pass Smooth cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;

float brightness(vec4 color) { return dot(color.rgb, vec3(0.299, 0.587, 0.114)); }
float bright(vec2 away) { return brightness(texture(_MainTex, uv + away * _MainTex_TexelSize.xy)); }

void main()
{
    color = texture(_MainTex, uv);
    float middle = brightness(color);
    float ne = bright(vec2(0.5, 0.5)), nw = bright(vec2(-0.5, 0.5)), se = bright(vec2(0.5, -0.5)), sw = bright(vec2(-0.5, -0.5));
    float low = min(middle, min(min(ne, nw), min(se, sw))), high = max(middle, max(max(ne, nw), max(se, sw)));
    // Only where an edge is. Without a graphics card a loop without turns is the only branch that saves anything.
    for (int turn = high - low > max(0.04, high * 0.1) ? 1 : 0; turn > 0; turn--)
    {
        // Mixes along the edge, the farther the flatter it runs.
        vec2 along = vec2(se + sw - ne - nw, ne + se - nw - sw);
        along = clamp(along / max(min(abs(along.x), abs(along.y)), 0.02), -2.0, 2.0) * _MainTex_TexelSize.xy;
        vec4 near = (textureLod(_MainTex, uv - along / 6.0, 0.0) + textureLod(_MainTex, uv + along / 6.0, 0.0)) / 2.0;
        vec4 wide = near / 2.0 + (textureLod(_MainTex, uv - along / 2.0, 0.0) + textureLod(_MainTex, uv + along / 2.0, 0.0)) / 4.0;
        float found = brightness(wide);
        color = found < low || found > high ? near : wide;
    }
}
