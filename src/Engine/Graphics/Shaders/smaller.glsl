// Half the size of the source, from thirteen taps that leave no flicker.
in vec2 uv;
out vec4 color;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_TexelSize;

vec3 smaller()
{
    vec2 t = _MainTex_TexelSize.xy;
    vec3 near = texture(_MainTex, uv + vec2(-t.x, -t.y)).rgb + texture(_MainTex, uv + vec2(t.x, -t.y)).rgb +
        texture(_MainTex, uv + vec2(-t.x, t.y)).rgb + texture(_MainTex, uv + t).rgb;
    vec3 corners = texture(_MainTex, uv - 2.0 * t).rgb + texture(_MainTex, uv + 2.0 * t).rgb +
        texture(_MainTex, uv + vec2(-2, 2) * t).rgb + texture(_MainTex, uv + vec2(2, -2) * t).rgb;
    vec3 sides = texture(_MainTex, uv + vec2(2, 0) * t).rgb + texture(_MainTex, uv - vec2(2, 0) * t).rgb +
        texture(_MainTex, uv + vec2(0, 2) * t).rgb + texture(_MainTex, uv - vec2(0, 2) * t).rgb;
    return near * 0.125 + corners * 0.03125 + sides * 0.0625 + texture(_MainTex, uv).rgb * 0.125;
}
