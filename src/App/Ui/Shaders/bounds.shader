shader Moxaris/Bounds
queue 3000
property _Color Color 1 0 1 0.5
pass Forward blend Alpha depth Test
vertex
#include vertex
void main() { gl_Position = viewProjection * placement() * vec4(inPosition, 1); }
fragment
out vec4 color;
uniform vec4 _Color;
void main() { color = _Color; }
