// Light on surfaces, in linear light.
in vec3 position;
in vec3 normal;
in vec4 tangent;
in vec2 uv;
in vec4 tint;
uniform sampler2DArrayShadow _ShadowMaps;
uniform sampler2DArray _ShadowDepths;       // the same, as plain depths
uniform int _LightMask;

const int SHADOW_TAPS = 16;
const int DEPTH_TAPS = 8;

struct Surface
{
    vec3 albedo;
    vec3 normal;
    float metallic;
    float smoothness;
    float occlusion;
    vec3 emission;
    vec3 scatter;       // how far each colour of the light reaches round the edge, 0 to 1
    vec3 strand;        // the direction of hair, for texts that define STRANDS
};

Surface plainSurface()
{
    return Surface(vec3(1), normalize(normal), 0.0, 0.3, 1.0, vec3(0), vec3(0), vec3(0));
}

vec3 bumped(vec3 map)
{
    vec3 n = normalize(normal);
    vec3 t = normalize(tangent.xyz - n * dot(n, tangent.xyz) + vec3(1e-6));
    vec3 b = cross(n, t) * tangent.w;
    return normalize(t * map.x + b * map.y + n * map.z);
}

// A direction on the surface, given on the texture.
vec3 along(vec2 flow)
{
    vec3 n = normalize(normal);
    vec3 t = normalize(tangent.xyz - n * dot(n, tangent.xyz) + vec3(1e-6));
    vec3 b = cross(n, t) * tangent.w;
    return normalize(dot(flow, flow) < 0.0001 ? b : t * flow.x + b * flow.y);
}

vec3 unpackNormal(vec4 texel, float strength)
{
    vec3 n = texel.xyz * 2.0 - 1.0;
    return normalize(vec3(n.xy * strength, max(n.z, 0.05)));
}

// Two highlights that run across the strands: a white one, and one in the hair's colour nearer to the tips.
vec3 strandShine(Surface s, vec3 halfway)
{
    vec2 turn = vec2(dot(normalize(s.strand + s.normal * 0.12), halfway), dot(normalize(s.strand - s.normal * 0.08), halfway));
    vec2 across = sqrt(max(1.0 - turn * turn, 0.0));
    return (vec3(0.03) + s.albedo * 0.5) * pow(across.x, 200.0 * s.smoothness) + s.albedo * 0.75 * pow(across.y, 45.0 * s.smoothness);
}

float noise(vec2 pixel)
{
    return fract(52.9829189 * fract(dot(pixel, vec2(0.06711056, 0.00583715))));
}

// From each point of a spiral over a disc to the fourth after it: the pixels of a block take turns.
const float SPIRAL = 2.39996;
const vec2 FOURTH = vec2(cos(4.0 * SPIRAL), sin(4.0 * SPIRAL));

vec2 turned(vec2 direction)
{
    return vec2(direction.x * FOURTH.x - direction.y * FOURTH.y, direction.x * FOURTH.y + direction.y * FOURTH.x);
}

// Pixels are drawn in blocks of two by two. Each takes a quarter of the taps, and this is the mean of the four: smooth, without
// the dots of random taps. All four must come here, so it can't stand where some of them skip.
vec2 shared4(vec2 value)
{
    vec2 side = mod(floor(gl_FragCoord.xy), 2.0) - 0.5;
    value -= dFdx(value) * side.x;
    return value - dFdy(value) * side.y;
}

// How much light passes the things between: 1 is all. Without a graphics card both sides of every branch run, but no turns of a
// loop that nobody needs: lights without soft shadows take none.
float shadowAt(int place, vec3 light, vec3 n, float nl)
{
    int layer = max(place, 0);
    mat4 m = shadowMatrix[layer];
    vec4 shape = shadowShape[layer];
    int turns = place >= 0 && shape.z > 0.0 ? 1 : 0;
    vec4 clip = m * vec4(position + n * 0.003 + light * 0.006, 1);
    vec3 at = clip.xyz / clip.w * 0.5 + 0.5;
    bool isOutside = clip.w <= 0.0 || any(lessThan(at.xy, vec2(0))) || any(greaterThan(at.xy, vec2(1)));
    at.z = min(at.z, 1.0);
    float plain = texture(_ShadowMaps, vec4(at.xy, layer, at.z));

    // The taps lie on the surface itself, so that it throws no shadow onto its own slope.
    vec2 across = vec2(dot(n, normalize(vec3(m[0][0], m[1][0], m[2][0]))), dot(n, normalize(vec3(m[0][1], m[1][1], m[2][1]))));
    float reach = shape.z * shape.x / clip.w;
    vec2 slope = across / max(nl, 0.15) * shape.z * shape.y / (clip.w * clip.w);
    ivec2 pixel = ivec2(gl_FragCoord.xy) & 1;
    float first = float(pixel.x + 2 * pixel.y);
    vec2 start = vec2(cos(first * SPIRAL), sin(first * SPIRAL));

    // How far away is what throws the shadow? The farther, the softer its edge. Most taps are near, where small things count.
    vec2 found = vec2(0);
    vec2 direction = start;
    for (int i = 0; i < DEPTH_TAPS * turns; i++)
    {
        vec2 tap = direction * (4.0 * float(i) + first + 0.5) / float(4 * DEPTH_TAPS);
        direction = turned(direction);
        float depth = texture(_ShadowDepths, vec3(at.xy + tap * reach, layer)).r;
        if (depth < at.z + dot(tap, slope)) found += vec2(depth, 1);
    }
    found = shared4(found);
    float depth = found.y < 0.001 ? at.z : found.x / found.y;
    float gap = shape.w == 0.0 ? (at.z - depth) / shape.y : clip.w - shape.y / (shape.w - depth);
    float spread = clamp(gap, 0.1, 1.0);

    float sum = 0.0;
    direction = start;
    for (int i = 0; i < SHADOW_TAPS * turns; i++)
    {
        vec2 tap = direction * sqrt((4.0 * float(i) + first + 0.5) / float(4 * SHADOW_TAPS)) * spread;
        direction = turned(direction);
        sum += texture(_ShadowMaps, vec4(at.xy + tap * reach, layer, min(at.z + dot(tap, slope), 1.0)));
    }
    sum = shared4(vec2(sum)).x / float(SHADOW_TAPS);
    return place < 0 || isOutside ? 1.0 : turns == 0 ? plain : clamp(sum, 0.0, 1.0);
}

// Direction to the light, and how much of it arrives.
vec3 toLight(int i, out float strength)
{
    strength = 1.0;
    if (lightPosition[i].w == 0.0) return -lightDirection[i].xyz;
    vec3 way = lightPosition[i].xyz - position;
    float distance2 = max(dot(way, way), 0.0001);
    vec3 direction = way * inversesqrt(distance2);
    float ratio = distance2 / (lightDirection[i].w * lightDirection[i].w);
    float window = clamp(1.0 - ratio * ratio, 0.0, 1.0);
    // A large light is no stronger close by than its own size allows.
    strength = window * window / max(distance2 + lightCone[i].z * lightCone[i].z, 0.01);
    float facing = dot(-direction, lightDirection[i].xyz);
    if (lightPosition[i].w == 1.0) strength *= smoothstep(lightCone[i].y, lightCone[i].x, facing);
    else if (lightPosition[i].w == 3.0) strength *= max(facing, 0.0);
    return direction;
}

vec3 ambientFrom(vec3 direction)
{
    return direction.y > 0.0 ? mix(ambient[1].rgb, ambient[0].rgb, direction.y) : mix(ambient[1].rgb, ambient[2].rgb, -direction.y);
}

vec3 viewDirection()
{
    return cameraPosition.w > 0.5 ? normalize(cameraPosition.xyz - position) : -cameraForward.xyz;
}

vec3 shade(Surface s)
{
    vec3 view = viewDirection();
    float roughness = max(1.0 - s.smoothness, 0.06);
    float a2 = roughness * roughness * roughness * roughness;
    vec3 reflectance = mix(vec3(0.04), s.albedo, s.metallic);
    vec3 atEdges = max(vec3(s.smoothness), reflectance);     // rough things hardly shine against the light
    vec3 diffuse = s.albedo * (1.0 - s.metallic);
    float nv = max(dot(s.normal, view), 0.001);
    vec3 smoothNormal = normalize(normal);
    vec3 sum = s.emission;
    for (int i = 0; i < int(counts.x); i++)
    {
        if ((_LightMask & (1 << i)) == 0) continue;
        float strength;
        vec3 light = toLight(i, strength);
        int place = int(lightColor[i].w);
        float lit = shadowAt(place, light, smoothNormal, dot(smoothNormal, light));
        float nl = dot(s.normal, light);
        vec3 wrapped = clamp((vec3(nl) + s.scatter) / ((1.0 + s.scatter) * (1.0 + s.scatter)), 0.0, 1.0);
        if (strength <= 0.0 || (nl <= 0.0 && s.scatter.r <= 0.0)) continue;
        // Light that scatters inside fills the edge of the shadow with its warmth.
        vec3 shadow = mix(vec3(lit), sqrt(vec3(lit)), s.scatter);
        vec3 halfway = normalize(light + view);
        float nh = clamp(dot(s.normal, halfway), 0.0, 1.0);
        float lh = clamp(dot(light, halfway), 0.0, 1.0);
        float lobe = nh * nh * (a2 - 1.0) + 1.0;
        float specular = a2 / (4.0 * lobe * lobe * max(lh * lh, 0.1) * (roughness + 0.5));
        vec3 fresnel = reflectance + (atEdges - reflectance) * pow(1.0 - lh, 5.0);
#ifdef STRANDS
        vec3 shine = strandShine(s, halfway) * clamp(nl * 1.5 + 0.3, 0.0, 1.0);
#else
        vec3 shine = specular * fresnel * clamp(nl, 0.0, 1.0);
#endif
        sum += lightColor[i].rgb * strength * (diffuse * wrapped * shadow + shine * lit);
    }
    vec3 grazing = reflectance + (atEdges - reflectance) * pow(1.0 - nv, 5.0);
    sum += s.occlusion * (diffuse * ambientFrom(s.normal) + grazing * ambientFrom(reflect(-view, s.normal)) * (0.3 + 0.7 * s.smoothness));
    return sum;
}

vec3 fogged(vec3 color)
{
    float away = distance(cameraPosition.xyz, position);
    float clear = 1.0;
    if (fogSettings.x == 1.0) clear = (fogSettings.z - away) / (fogSettings.z - fogSettings.y);
    else if (fogSettings.x == 2.0) clear = exp(-away * fogSettings.w);
    else if (fogSettings.x == 3.0) clear = exp(-away * away * fogSettings.w * fogSettings.w);
    return mix(fogColor.rgb, color, clamp(clear, 0.0, 1.0));
}

// Leaves the middle tones as they are and rolls bright light off softly.
vec3 rolledOff(vec3 color)
{
    return min(color, 0.6) + 0.4 * (1.0 - exp(-max(color - 0.6, 0.0) / 0.4));
}

// Bright colours grow paler, but keep most of their hue.
vec3 exposed(vec3 color)
{
    float peak = max(max(color.r, color.g), max(color.b, 0.0001));
    return mix(rolledOff(color), color * (rolledOff(vec3(peak)).r / peak), 0.6);
}

vec4 finished(Surface s, float alpha)
{
    return vec4(exposed(fogged(shade(s))), alpha);
}
