// What is seen of a lock: its colours, and how light runs along its strands.
out vec4 color;
uniform vec4 _ColorBase;
uniform vec4 _ColorR;
uniform vec4 _ColorG;
uniform vec4 _ColorB;
uniform sampler2D _AlbedoControlTexture;
uniform sampler2D _FlowMapTexture;
uniform sampler2D _NormalMapTexture;

// Where hair covers more than this it is solid; what is thinner blends into the things behind.
#ifdef SHADE_APART
const float SOLID = 0.5;        // the thinner hairs aren't drawn
#else
const float SOLID = 0.9;
#endif

vec4 hair(vec3 control, float cover)
{
    vec3 weights = control / max(1.0, control.r + control.g + control.b);
    Surface s = plainSurface();
    s.albedo = _ColorBase.rgb * (1.0 - weights.r - weights.g - weights.b) +
        _ColorR.rgb * weights.r + _ColorG.rgb * weights.g + _ColorB.rgb * weights.b;
    if (!gl_FrontFacing) s.normal = -s.normal;
    vec3 bump = unpackNormal(texture(_NormalMapTexture, uv), 1.0);
    // Blue tells how much the hairs stand up from the skin.
    vec3 flow = texture(_FlowMapTexture, uv).xyz * 2.0 - 1.0;
    s.strand = normalize(mix(along(flow.xy), s.normal, clamp(flow.z, 0.0, 1.0)));
    // Each strand leans a little its own way, so that the shine is not one band.
    s.strand = normalize(s.strand + s.normal * (control.r - 0.2) * 0.5);
    s.normal = normalize(s.normal + (bumped(bump) - normalize(normal)) * (gl_FrontFacing ? 1.0 : -1.0));
    // Locks are flat: at their edges the light would see a side that real hair does not have.
    vec3 view = viewDirection();
    s.normal = normalize(s.normal + view * max(0.35 - dot(s.normal, view), 0.0));
    // Vertex colours tell how deep in the hair a place is.
    s.albedo *= mix(0.62, 1.0, tint.r);
    // Light that gets inside went through hair, and took on its colour.
    if (!gl_FrontFacing) s.albedo *= mix(s.albedo, vec3(1.0), 0.85);
    s.occlusion = max(tint.r, 0.6);
    s.emission = s.albedo * ambientFrom(vec3(0, 0, 1)) * (gl_FrontFacing ? 0.5 * (1.0 - tint.r) : 0.9);
    s.smoothness = 0.55;
    s.scatter = s.albedo * 0.6 + 0.1;
    // Short hairs are no darker in the shade than the skin on which they lie.
    if (flow.z > 0.05) s.fill = vec3(0.5);
    // Hairs that stand straight up are matt: they take in the light around them, and mirror none of it.
    float matt = clamp(flow.z * 2.0 - 1.0, 0.0, 1.0);
    s.emission += matt * s.occlusion * s.albedo * ambientFrom(s.normal);
    s.occlusion *= 1.0 - matt;
    return finished(s, cover);
}
