// Light spreads under the skin, red most of all: this share of it reaches the shadows of hair and hands, which else look like bruises.
const vec3 SKIN_FILL = vec3(0.56, 0.44, 0.39);

// Where a place sees less than open space, a nose or a jaw stands on one side of it, and hides what comes from behind the head.
// That shows on the outline alone: hair throws no shadow there, and would let it through onto the forehead.
float skinHorizon(float open, vec3 normal)
{
    return max(sqrt(max(5.0 - 5.0 * open, 0.0)), 0.75 * smoothstep(0.0, 0.3, dot(normal, viewDirection())));
}

// The light that skin gives on, wherever it comes from.
vec3 skinGlow(Surface s)
{
    // What shines through from elsewhere: no shade on skin is black.
    vec3 around = ambientFrom(vec3(0, 0, 1));
    vec3 glow = s.albedo * around * vec3(0.42, 0.24, 0.18);
    // Photographers give dark skin a soft light of its own at night, from above the camera: else its features drown.
    float night = 1.0 - smoothstep(0.16, 0.22, dot(around, vec3(1.0 / 3.0)));
    float deep = 1.0 - smoothstep(0.0, 0.5, s.albedo.r);
    float lit = max(dot(s.normal, normalize(viewDirection() + vec3(0, 0.6, 0))), 0.0);
    glow += night * deep * (s.albedo * lit * vec3(1.1, 0.95, 0.95) + vec3(0.035, 0.022, 0.024) * pow(lit, 12.0));
    // Down on the skin catches light at the edges, which sets dark skin off from what is behind it.
    float edge = 1.0 - max(dot(s.normal, viewDirection()), 0.0);
    return glow + ambientFrom(s.normal) * (0.45 * s.albedo + vec3(0.045, 0.026, 0.018)) * edge * edge * edge;
}
