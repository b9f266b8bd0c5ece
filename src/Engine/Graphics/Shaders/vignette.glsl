// How much of the picture's colour gives way to that of its edge.
uniform vec4 _Vignette;         // amount, softness
float vignette(vec2 at)
{
    return smoothstep(0.9 - 0.5 * _Vignette.x, 1.1 - 0.5 * _Vignette.x + _Vignette.y, length(at - 0.5) * 1.25) * min(_Vignette.x, 1.0);
}
