shader Engine/Sides
space Display
property _MainTex Texture black main
property _Scene Texture black
property _Places Vector 48 0.03 0.03 0
property _PanelTop Float 0
pass Edges cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;                 // the phone: colours, and how much of the scene is hidden
uniform sampler2D _Scene;
uniform vec4 _Places;                       // how many along each edge; how large each is; how much of the scene lies beside an edge

// What lies over the scene. Of a place that is hidden in part, such as by a button, the rest counts.
void main()
{
    // The first and the last place lie along the edges of the picture.
    vec2 middle = mix(_Places.yz * 0.5, 1.0 - _Places.yz * 0.5, floor(uv * vec2(2, _Places.x)) / vec2(1, _Places.x - 1.0));
    float least = 1.0;
    vec4 sum = vec4(0);
    for (int i = 0; i < 64; i++)
    {
        // Canvases end softly at the outermost pixels, and hide less there.
        vec2 place = middle + (vec2(i / 8, i % 8) / 7.0 - 0.5) * _Places.yz * 0.75;
        vec4 shown = texture(_MainTex, place);
        if (shown.a < least - 0.006) sum = vec4(0);
        least = min(least, shown.a);
        vec3 behind = texture(_Scene, vec2(mix(_Places.w, 1.0 - _Places.w, place.x), place.y)).rgb;
        if (shown.a < least + 0.006) sum += vec4(shown.rgb - behind * (1.0 - shown.a), 1);
    }
    color = vec4(max(sum.rgb / sum.a, 0.0), least);
}
pass Cover cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;                 // what lies over the scene along the edges
uniform vec4 _MainTex_TexelSize;
uniform float _PanelTop;                    // below it, a panel stands on the phone's lower edge

vec4 coverAt(float y) { return textureLod(_MainTex, vec2(uv.x, y), 0.0); }

// As soft as what fills the sides of a window without a scene: nothing changes when the scene behind a page goes.
vec3 softlyAt(float y)
{
    const float Length = 0.25;
    vec3 sum = vec3(0);
    for (int i = 0; i < 16; i++)
        sum += coverAt(max(mix(Length * 0.5, 1.0 - Length * 0.5, y) + (float(i) / 15.0 - 0.5) * Length, _PanelTop)).rgb / 16.0;
    return sum;
}

// How much a place hides beyond what is hidden all along the edge, and the brightest that it can be below a shade which does that.
vec2 shadeOver(float least, float hidden)
{
    float more = (hidden - least) / max(1.0 - least, 0.01);
    return vec2(more, least * (1.0 - more) + 0.1 * more);
}

// Panels are brighter than that, also while they fade.
float isPanel(float least, vec4 cover)
{
    vec2 shade = shadeOver(least, cover.a);
    return smoothstep(0.0, 0.2, (max(max(cover.r, cover.g), cover.b) - shade.y) / max(shade.x, 0.05));
}

// What is open anywhere along an edge is open all along it. Panels end at the edge, and a shade behind them goes on.
void main()
{
    vec4 own = coverAt(uv.y), least = own;
    for (float y = 0.5; y < _MainTex_TexelSize.w; y++)
    {
        vec4 other = coverAt(y * _MainTex_TexelSize.y);
        // Of equals, the one that has nothing of the panel beside it, nor of its shadow.
        bool isPurer = dot(other, vec4(1)) < dot(least, vec4(1));
        if (other.a < least.a - 0.02 || (other.a < least.a + 0.02 && isPurer)) least = other;
    }
    // Where all is hidden, what hides it goes on, also beside a panel.
    color = vec4(mix(least.rgb, softlyAt(uv.y), smoothstep(0.8, 1.0, least.a)), least.a);
    // A shade that grows towards the upper or lower end does so beside the phone as well. At the end of a panel nothing shows through.
    vec4 end = coverAt(uv.y < 0.5 ? 0.0 : 1.0);
    float isShade = clamp(50.0 * (own.a - least.a), 0.0, 1.0) * (1.0 - smoothstep(0.8, 0.95, max(own.a, end.a)))
        * (1.0 - max(isPanel(least.a, own), isPanel(least.a, end)));
    // Each place of an edge tells the least that is hidden there, which is half a place further from the end.
    vec4 shade = coverAt(uv.y + (uv.y < 0.5 ? -0.5 : 0.5) * _MainTex_TexelSize.y);
    color = mix(color, vec4(min(shade.rgb, shadeOver(least.a, shade.a).y), shade.a), isShade);
}
pass Sides blend Premultiplied cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
void main() { color = texture(_MainTex, vec2(uv.x < 0.5 ? 0.125 : 0.875, uv.y)); }
