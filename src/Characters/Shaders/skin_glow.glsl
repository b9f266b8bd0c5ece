// Light spreads under the skin, red most of all: this share of it reaches the shadows of hair and hands, which else look like bruises.
const vec3 SKIN_FILL = vec3(0.56, 0.44, 0.39);

// The light that skin gives on, wherever it comes from.
vec3 skinGlow(Surface s)
{
    // What shines through from elsewhere: no shade on skin is black.
    vec3 glow = s.albedo * ambientFrom(vec3(0, 0, 1)) * vec3(0.42, 0.24, 0.18);
    // Down on the skin catches light at the edges, which sets dark skin off from what is behind it.
    float edge = 1.0 - max(dot(s.normal, viewDirection()), 0.0);
    return glow + ambientFrom(s.normal) * (0.45 * s.albedo + vec3(0.045, 0.026, 0.018)) * edge * edge * edge;
}
