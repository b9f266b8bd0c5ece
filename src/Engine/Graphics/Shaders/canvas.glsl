// Flat quads: what their fragment programs get and give, all in display colours.
in vec2 uv;
in vec4 tint;
out vec4 color;
uniform vec4 _Fade; // the left and the right edge, in pixels, and how far from each things fade out

float sideFade()
{
    if (_Fade.y <= _Fade.x) return 1.0;
    vec2 inside = vec2(gl_FragCoord.x - _Fade.x, _Fade.y - gl_FragCoord.x) / max(_Fade.zw, 0.001);
    return clamp(min(inside.x, inside.y), 0.0, 1.0);
}
