shader Engine/Edges
property _MainTex Texture black main
property _Cells Vector 2 16 0.03 0.0625
property _Part Vector 1 0 0 0
pass Edges cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _Cells;                        // how many; how large the area of each is
uniform vec4 _Part;                         // how wide the part of the texture is, where it begins, below which height nothing counts, how little rare colours do

void main()
{
    // The first and the last cell lie along the edges of the picture.
    vec2 middle = mix(_Cells.zw * 0.5, 1.0 - _Cells.zw * 0.5, floor(uv * _Cells.xy) / (_Cells.xy - 1.0));
    // Canvases end softly at the outermost pixels, and hide less there.
    vec2 area = _Cells.zw * 0.75;
    middle.y = max(middle.y, _Part.z + area.y * 0.5);
    vec3 found[64];
    vec3 mean = vec3(0);
    float cover = 1.0;
    for (int i = 0; i < 64; i++)
    {
        vec4 pixel = texture(_MainTex, (middle + (vec2(i / 8, i % 8) / 7.0 - 0.5) * area) * vec2(_Part.x, 1) + vec2(_Part.y, 0));
        found[i] = pixel.rgb;
        mean += pixel.rgb / 64.0;
        cover = min(cover, pixel.a);
    }
    vec4 sum = vec4(0);
    for (int i = 0; i < 64; i++) sum += vec4(found[i], 1) * pow(1.0 + _Part.w * dot(found[i] - mean, found[i] - mean), -2.0);
    color = vec4(sum.rgb / sum.a, cover);
}
