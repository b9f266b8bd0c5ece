// Light on surfaces, in linear light.
in vec3 position;
in vec3 normal;
in vec4 tangent;
in vec2 uv;
in vec4 tint;
uniform int _LightMask;

#ifdef SHADE_APART
// Shadows come later, once for each pixel: this is the colour where they are, the usual output the one where they aren't.
layout(location = 1) out vec4 inShade;
vec3 shadowed = vec3(0);
#else
#include shadows
#endif

// How much of a pixel something covers whose alpha is cut off; 0 is not to be drawn.
float covered(float alpha, float cutoff)
{
    float cover = clamp((alpha - cutoff) / max(fwidth(alpha), 0.05) + 0.5, 0.0, 1.0);
#ifdef SHADE_APART
    return cover > 0.5 ? cover : 0.0;
#else
    // Several samples show any part of it. A single one is solid or nothing: else one would seem to look through it.
    return counts.z > 1.0 ? cover : step(0.5, cover);
#endif
}

// Whether to stop at a pixel that isn't drawn. Beside one that is it goes on until its colour is known: the two share their shadows.
bool stops(bool isLeftOut)
{
#ifdef SHADE_APART
    return isLeftOut;
#else
    return shared4(vec2(isLeftOut)).x > 0.9;
#endif
}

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
    vec3 fill;          // the share of each colour of the light that reaches its shadows all the same
    float horizon;      // what stands around it hides lights lower than this, as a sine: those without shadows don't shine there
};

Surface plainSurface()
{
    return Surface(vec3(1), normalize(normal), 0.0, 0.3, 1.0, vec3(0), vec3(0), vec3(0), vec3(0), 0.0);
}

// Cloth lights its own shade, the more the paler it is: else the shadow of a hand looks like a stain.
vec3 clothFill(vec3 albedo)
{
    float pale = min(albedo.r, min(albedo.g, albedo.b));
    return vec3(0.25 + 0.4 * pale * pale);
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

// How far a surface shines as it does against the light, by the cosine between the two. A power takes much longer.
float grazing(float cosine)
{
    float away = 1.0 - cosine, squared = away * away;
    return squared * squared * away;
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
#ifdef SHADE_APART
        float lit = 1.0;
#else
        float lit = shadowAt(place, position, light, smoothNormal, dot(smoothNormal, light));
#endif
        float nl = dot(s.normal, light);
        vec3 wrapped = clamp((vec3(nl) + s.scatter) / ((1.0 + s.scatter) * (1.0 + s.scatter)), 0.0, 1.0);
        if (strength <= 0.0 || (nl <= 0.0 && s.scatter.r <= 0.0)) continue;
        // Light that scatters inside fills the edge of the shadow with its warmth.
        vec3 shadow = mix(vec3(lit), sqrt(vec3(lit)), s.scatter);
        shadow = mix(shadow, vec3(1), s.fill);
        vec3 halfway = normalize(light + view);
        float nh = clamp(dot(s.normal, halfway), 0.0, 1.0);
        float lh = clamp(dot(light, halfway), 0.0, 1.0);
        float lobe = nh * nh * (a2 - 1.0) + 1.0;
        float specular = a2 / (4.0 * lobe * lobe * max(lh * lh, 0.1) * (roughness + 0.5));
        vec3 fresnel = reflectance + (atEdges - reflectance) * grazing(lh);
#ifdef STRANDS
        vec3 shine = strandShine(s, halfway) * clamp(nl * 1.5 + 0.3, 0.0, 1.0);
#else
        vec3 shine = specular * fresnel * clamp(nl, 0.0, 1.0);
        if (place < 0) shine *= smoothstep(0.7 * s.horizon, s.horizon + 0.001, nl);
#endif
        vec3 part = lightColor[i].rgb * strength * (diffuse * wrapped * shadow + shine * lit);
        sum += part;
#ifdef SHADE_APART
        if (place == 0) shadowed = part - lightColor[i].rgb * strength * diffuse * wrapped * s.fill;
#endif
    }
    vec3 mirrored = reflectance + (atEdges - reflectance) * grazing(nv);
    sum += s.occlusion * (diffuse * ambientFrom(s.normal) + mirrored * ambientFrom(reflect(-view, s.normal)) * (0.3 + 0.7 * s.smoothness));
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
    vec3 rolled = rolledOff(color);
    float peak = max(max(color.r, color.g), max(color.b, 0.0001)), rolledPeak = max(max(rolled.r, rolled.g), max(rolled.b, 0.0001));
    return mix(rolled, color * (rolledPeak / peak), 0.6);
}

vec4 finished(Surface s, float alpha)
{
    vec3 light = shade(s);
#ifdef SHADE_APART
    inShade = vec4(exposed(fogged(light - shadowed)), alpha);
#endif
    return vec4(exposed(fogged(light)), alpha);
}
