// Flat quads: what their fragment programs get and give, all in display colours.
in vec2 uv;
in vec4 tint;
out vec4 color;
