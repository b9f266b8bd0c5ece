shader Custom/Eyes
queue 2000
property _InnerColor Color 0.48 0.29 0.14 1
property _OuterColor Color 0.27 0.14 0.06 1
property _WhiteColor Color 0.90 0.885 0.885 1
property _IrisSize Float 0.210
property _PupilSize Float 0.086
pass Forward
vertex
#include vertex
#include surface_vertex
fragment
#include scene
#include lighting
out vec4 color;
uniform vec4 _InnerColor;
uniform vec4 _OuterColor;
uniform vec4 _WhiteColor;
uniform float _IrisSize;
uniform float _PupilSize;

// Fibres of the iris: rays of uneven length and brightness.
float fibres(float angle, float out1)
{
    float rays = sin(angle * 37.0 + 2.0 * sin(angle * 5.0)) * 0.5 + sin(angle * 71.0 + out1 * 9.0) * 0.3 + sin(angle * 23.0 - out1 * 6.0) * 0.4;
    return 1.0 + 0.28 * rays * smoothstep(0.0, 0.35, out1) * (1.0 - 0.4 * out1);
}

void main()
{
    vec2 away = uv - 0.5;
    float r = length(away);
    float soft = max(fwidth(r), 0.002);
    float along = clamp((r - _PupilSize) / (_IrisSize - _PupilSize), 0.0, 1.0);
    // Dark eyes are lightened more than light ones: from afar none is a black dot.
    float bright = clamp(0.5 / max(max(_InnerColor.r, _InnerColor.g), _InnerColor.b), 0.95, 3.2);
    vec3 iris = mix(_InnerColor.rgb * bright, _OuterColor.rgb * sqrt(bright), smoothstep(0.15, 0.95, along)) * fibres(atan(away.y, away.x), along);
    // Light that comes through the cornea gathers on the far side of the iris.
    iris *= 0.75 + 1.15 * clamp(-away.y / _IrisSize, -0.4, 1.0);
    iris *= 1.0 - 0.72 * smoothstep(0.74, 1.0, along);
    vec3 white = _WhiteColor.rgb * (1.0 - 0.3 * smoothstep(0.16, 0.42, r)) * mix(vec3(1), vec3(1.0, 0.86, 0.84), smoothstep(0.22, 0.42, r));
    vec3 base = mix(iris, white, smoothstep(_IrisSize - soft, _IrisSize + soft + 0.006, r));
    base *= smoothstep(_PupilSize - soft, _PupilSize + soft, r) * 0.985 + 0.015;

    Surface s = plainSurface();
    // The cornea bends more than the ball.
    float cornea = smoothstep(_IrisSize * 1.3, _IrisSize * 0.8, r);
    s.normal = bumped(normalize(vec3(away * 1.8 * cornea, 1.0)));
    s.albedo = base;
    s.smoothness = 0.9;
    s.scatter = vec3(0.25, 0.2, 0.2);
    // The lid above shades the ball.
    s.occlusion = 1.0 - 0.35 * smoothstep(0.05, 0.17, away.y);
    s.albedo *= 1.0 - 0.45 * smoothstep(0.06, 0.18, away.y);
    // A window that every eye shows, wherever the lights are: it makes the look alive.
    // It goes along with the iris, from wherever that is seen.
    vec3 ahead = bumped(vec3(-away / max(r, 0.001) * sin(r * 3.1416), cos(r * 3.1416)));
    vec3 view = normalize(mix(viewDirection(), ahead, 0.7));
    vec3 seen = reflect(-view, s.normal);
    vec3 side = normalize(cross(vec3(0, 1, 0), -view));
    vec2 window = vec2(dot(seen, side), seen.y) - vec2(-0.36, 0.34);
    s.emission = vec3(1.0) * cornea * smoothstep(0.31, 0.24, length(window * vec2(1.0, 0.85)));
    // The white keeps some light in the shade of the lids: grey eyes look tired.
    s.fill = vec3(0.25);
    color = finished(s, 1.0);
}
