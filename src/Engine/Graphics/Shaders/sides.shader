shader Engine/Sides
space Display
property _MainTex Texture black main
property _Scene Texture black
property _PanelTop Float 0
pass Cover cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;                 // the edges of the phone: colours, and how much of the scene is hidden
uniform sampler2D _Scene;                   // the same places of the scene
uniform vec4 _MainTex_TexelSize;
uniform float _PanelTop;                    // below it, a panel stands on the phone's lower edge

vec4 coverAt(float y)
{
    vec4 shown = textureLod(_MainTex, vec2(uv.x, y), 0.0);
    return vec4(max(shown.rgb - textureLod(_Scene, vec2(uv.x, y), 0.0).rgb * (1.0 - shown.a), 0.0), shown.a);
}

// What is open anywhere along an edge is open all along it. Panels end at the edge, and a shade behind them goes on.
void main()
{
    vec4 own = coverAt(uv.y), least = own;
    for (float y = 0.5; y < _MainTex_TexelSize.w; y++)
    {
        vec4 other = coverAt(y * _MainTex_TexelSize.y);
        // Of equals, the one that has nothing of the panel beside it.
        bool isDarker = dot(other.rgb, vec3(1)) < dot(least.rgb, vec3(1));
        if (other.a < least.a - 0.02 || (other.a < least.a + 0.02 && isDarker)) least = other;
    }
    // Where all is hidden, what hides it goes on, also beside a panel.
    color = vec4(mix(least.rgb, coverAt(max(uv.y, _PanelTop)).rgb, smoothstep(0.8, 1.0, least.a)), least.a);
    // A shade that grows towards the upper or lower end does so beside the phone as well. At the end of a panel nothing shows through.
    float end = coverAt(uv.y < 0.5 ? 0.0 : 1.0).a;
    float isShade = clamp(50.0 * (own.a - least.a), 0.0, 1.0) * (1.0 - smoothstep(0.8, 0.95, max(own.a, end)));
    // Each place of an edge tells the least that is hidden there, which is half a place further from the end.
    vec4 shade = coverAt(uv.y + (uv.y < 0.5 ? -0.5 : 0.5) * _MainTex_TexelSize.y);
    color = mix(color, vec4(min(shade.rgb, 0.1 * shade.a), shade.a), isShade);
}
pass Sides blend Premultiplied cull None depth None
vertex
#include fullscreen
fragment
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
void main() { color = texture(_MainTex, vec2(uv.x < 0.5 ? 0.125 : 0.875, uv.y)); }
