// The vertex program of flat quads.
layout(location = 0) in vec2 inPosition;
layout(location = 3) in vec2 inUv;
layout(location = 7) in vec4 inColor;
uniform mat4 _CanvasMatrix;
out vec2 uv;
out vec4 tint;
void main()
{
    uv = inUv;
    tint = inColor;
    gl_Position = _CanvasMatrix * vec4(inPosition, 0, 1);
}
