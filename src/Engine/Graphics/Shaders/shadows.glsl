// How much light passes the things between. Lights throw their shadows into the layers of one texture.
uniform sampler2DArrayShadow _ShadowMaps;
uniform sampler2DArray _ShadowDepths;       // the same, as plain depths

#ifndef SHADOW_TAPS
#define SHADOW_TAPS 16
#define DEPTH_TAPS 8
#endif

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
float shadowAt(int place, vec3 position, vec3 light, vec3 n, float nl)
{
    int layer = max(place, 0);
    mat4 m = shadowMatrix[layer];
    vec4 shape = shadowShape[layer];
    int turns = place >= 0 && shape.z > 0.0 ? 1 : 0;
    // A texel knows one depth, however steeply a surface passes through it: so far off that surface, it throws no stripes onto itself.
    float away = dot(vec4(m[0][3], m[1][3], m[2][3], m[3][3]), vec4(position, 1));
    float texel = max(away, 0.0) / (shape.x * float(textureSize(_ShadowDepths, 0).x));
    float lift = max(0.003, texel * sqrt(max(1.0 - nl * nl, 0.0)) - 0.006 * nl);
    vec4 clip = m * vec4(position + n * lift + light * 0.006, 1);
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
