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
uniform vec4 _Part;                         // how wide the part of the texture is, where it begins, and below which height nothing counts

void main()
{
    // The first and the last cell lie along the edges of the picture.
    vec2 middle = mix(_Cells.zw * 0.5, 1.0 - _Cells.zw * 0.5, floor(uv * _Cells.xy) / (_Cells.xy - 1.0));
    // Canvases end softly at the outermost pixels, and hide less there.
    vec2 area = _Cells.zw * 0.75;
    middle.y = max(middle.y, _Part.z + area.y * 0.5);
    vec3 sum = vec3(0);
    float cover = 1.0;
    for (int x = 0; x < 8; x++)
        for (int y = 0; y < 8; y++)
        {
            vec4 found = texture(_MainTex, (middle + (vec2(x, y) / 7.0 - 0.5) * area) * vec2(_Part.x, 1) + vec2(_Part.y, 0));
            sum += found.rgb;
            cover = min(cover, found.a);
        }
    color = vec4(sum / 64.0, cover);
}
