shader Engine/Edges
property _MainTex Texture black main
property _Cells Vector 2 16 0.03 0.0625
property _Hidden Float 0
property _Rareness Float 0
pass Edges cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _Cells;                        // how many; how large the area of each is
uniform float _Hidden;                      // below this height nothing counts
uniform float _Rareness;                    // how little colours count that few pixels have

void main()
{
    // The first and the last cell lie along the edges of the picture.
    vec2 middle = mix(_Cells.zw * 0.5, 1.0 - _Cells.zw * 0.5, floor(uv * _Cells.xy) / (_Cells.xy - 1.0));
    // Canvases end softly at the outermost pixels, and hide less there.
    vec2 area = _Cells.zw * 0.75;
    middle.y = max(middle.y, _Hidden + area.y * 0.5);
    vec3 found[64];
    vec3 mean = vec3(0);
    for (int i = 0; i < 64; i++)
    {
        found[i] = texture(_MainTex, middle + (vec2(i / 8, i % 8) / 7.0 - 0.5) * area).rgb;
        mean += found[i] / 64.0;
    }
    vec4 sum = vec4(0);
    for (int i = 0; i < 64; i++) sum += vec4(found[i], 1) * pow(1.0 + _Rareness * dot(found[i] - mean, found[i] - mean), -2.0);
    color = vec4(sum.rgb / sum.a, 1);
}
