// The colour of a garment whose regions people design. The mask's four channels say which region a place belongs to.
uniform sampler2D _AlbedoTransparency;
uniform sampler2D _MetallicSmoothness;
uniform sampler2D _Emissive;
uniform float _EmissiveGain;
uniform sampler2D _Normal;
uniform sampler2D _RGBAMask;
uniform float _CustomColors;
uniform sampler2D _DecalAlbedoTransparency;

struct Region
{
    vec3 color;
    vec4 pattern;           // scale, rotation in degrees, offset
    float wholeAt;          // the scale at which a picture fills the front; 0 for patterns, which are everywhere
    vec4 right, left;       // where one looks first on both sides of the body: the middle, and the way from there to the upper edge
    vec4 tones;             // hue in degrees, saturation, gain, contrast of the two colours
    float isDuotone;
    vec3 duoColor1;
    vec3 duoColor2;
    vec4 material;          // scale, rotation in degrees, offset
};

uniform sampler2D _Area1PatternTexture, _Area1Material;
uniform vec4 _Area1Color, _Area1PatternOffset, _Area1PatternDuoColor1, _Area1PatternDuoColor2, _Area1MaterialOffset;
uniform float _Area1PatternScale, _Area1PatternRotation, _Area1PatternHue, _Area1PatternSaturation, _Area1PatternGain;
uniform vec4 _Area1PatternFrontRight, _Area1PatternFrontLeft;
uniform float _Area1PatternWholeAt, _Area1PatternDuotone, _Area1PatternDuoContrast, _Area1MaterialScale, _Area1MaterialRotation;
uniform sampler2D _Area2PatternTexture, _Area2Material;
uniform vec4 _Area2Color, _Area2PatternOffset, _Area2PatternDuoColor1, _Area2PatternDuoColor2, _Area2MaterialOffset;
uniform float _Area2PatternScale, _Area2PatternRotation, _Area2PatternHue, _Area2PatternSaturation, _Area2PatternGain;
uniform vec4 _Area2PatternFrontRight, _Area2PatternFrontLeft;
uniform float _Area2PatternWholeAt, _Area2PatternDuotone, _Area2PatternDuoContrast, _Area2MaterialScale, _Area2MaterialRotation;
uniform sampler2D _Area3PatternTexture, _Area3Material;
uniform vec4 _Area3Color, _Area3PatternOffset, _Area3PatternDuoColor1, _Area3PatternDuoColor2, _Area3MaterialOffset;
uniform float _Area3PatternScale, _Area3PatternRotation, _Area3PatternHue, _Area3PatternSaturation, _Area3PatternGain;
uniform vec4 _Area3PatternFrontRight, _Area3PatternFrontLeft;
uniform float _Area3PatternWholeAt, _Area3PatternDuotone, _Area3PatternDuoContrast, _Area3MaterialScale, _Area3MaterialRotation;
uniform sampler2D _Area4PatternTexture, _Area4Material;
uniform vec4 _Area4Color, _Area4PatternOffset, _Area4PatternDuoColor1, _Area4PatternDuoColor2, _Area4MaterialOffset;
uniform float _Area4PatternScale, _Area4PatternRotation, _Area4PatternHue, _Area4PatternSaturation, _Area4PatternGain;
uniform vec4 _Area4PatternFrontRight, _Area4PatternFrontLeft;
uniform float _Area4PatternWholeAt, _Area4PatternDuotone, _Area4PatternDuoContrast, _Area4MaterialScale, _Area4MaterialRotation;

// Tiles that aren't square join, too: the longer side is 1.
vec2 sidesOf(sampler2D tile)
{
    vec2 size = vec2(textureSize(tile, 0));
    return size / max(size.x, size.y);
}

// Neighbouring places may belong to other regions, so how large the texture appears can't be left to them.
vec4 tiled(sampler2D tile, vec2 at, vec4 place, vec2 across, vec2 up)
{
    float angle = radians(place.y);
    mat2 turned = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * place.x;
    vec2 sides = sidesOf(tile);
    return textureGrad(tile, (turned * (at - 0.5) + place.zw) / sides + 0.5, turned * across / sides, turned * up / sides);
}

// A picture stands on the front once, until it is so small that two fit there side by side. Then it repeats.
vec4 pictured(sampler2D picture, vec2 at, Region region, vec2 across, vec2 up)
{
    vec4 front = distance(at, region.right.xy) <= distance(at, region.left.xy) ? region.right : region.left;
    float room = length(front.zw);
    vec2 rise = front.zw / room;
    float count = region.pattern.x / region.wholeAt, angle = radians(region.pattern.y);
    mat2 upright = mat2(rise.y, rise.x, -rise.x, rise.y);
    mat2 turned = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * (count / room / 2.0);
    vec2 sides = sidesOf(picture), place = turned * (upright * (at - front.xy) + region.pattern.zw) / sides + 0.5;
    across = turned * upright * across / sides;
    up = turned * upright * up / sides;
    if (count >= 2.0) return textureGrad(picture, place, across, up);
    vec2 pixel = abs(across) + abs(up), inside = clamp((0.5 - abs(place - 0.5)) / pixel + 0.5, 0.0, 1.0);
    // At its edge the opposite one would shine through.
    vec4 shown = textureGrad(picture, clamp(place, pixel / 2.0, 1.0 - pixel / 2.0), across, up);
    return vec4(shown.rgb, shown.a * inside.x * inside.y);
}

vec3 hueTurned(vec3 color, float degrees)
{
    // A turn around the axis of all greys.
    vec3 axis = vec3(0.57735);
    float angle = radians(degrees);
    return color * cos(angle) + cross(axis, color) * sin(angle) + axis * dot(axis, color) * (1.0 - cos(angle));
}

vec3 regionShown(Region region, sampler2D pattern, sampler2D material, vec2 at, vec2 across, vec2 up)
{
    vec3 surface = tiled(material, at, region.material, across, up).rgb;
    float gain = region.tones.z;
    if (gain <= 0.0) return region.color * surface;
    bool isPicture = region.wholeAt > 0.0 && region.right.zw != vec2(0.0);
    vec4 print = isPicture ? pictured(pattern, at, region, across, up) : tiled(pattern, at, region.pattern, across, up);
    float luma = dot(print.rgb, vec3(0.2126, 0.7152, 0.0722));
    vec3 turned = max(hueTurned(print.rgb, region.tones.x), 0.0);
    vec3 inked = max(mix(vec3(dot(turned, vec3(0.2126, 0.7152, 0.0722))), turned, region.tones.y), 0.0);
    if (region.isDuotone > 0.5) inked = mix(region.duoColor1, region.duoColor2, clamp((luma - 0.5) * region.tones.w + 0.5, 0.0, 1.0));
    return mix(region.color, inked * max(gain, 1.0), print.a * min(gain, 1.0)) * surface;
}

vec3 asDisplayed(vec3 light) { return mix(light * 12.92, 1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light)); }
vec3 asLight(vec3 displayed) { return mix(displayed / 12.92, pow((displayed + 0.055) / 1.055, vec3(2.4)), step(0.04045, displayed)); }

vec4 regionColor(vec2 at)
{
    vec4 own = texture(_AlbedoTransparency, at);
    vec4 mask = texture(_RGBAMask, at);
    vec2 across = dFdx(at), up = dFdy(at);
    vec4 weights = mask / max(1.0, mask.r + mask.g + mask.b + mask.a);
    // Regions meet in their displayed colours: as light, red and green would have a yellow line between them.
    vec3 joined = vec3(0.0);
    if (weights.r > 0.0) joined += weights.r * sqrt(regionShown(Region(_Area1Color.rgb,
        vec4(_Area1PatternScale, _Area1PatternRotation, _Area1PatternOffset.xy),
        _Area1PatternWholeAt, _Area1PatternFrontRight, _Area1PatternFrontLeft,
        vec4(_Area1PatternHue, _Area1PatternSaturation, _Area1PatternGain, _Area1PatternDuoContrast),
        _Area1PatternDuotone, _Area1PatternDuoColor1.rgb, _Area1PatternDuoColor2.rgb,
        vec4(_Area1MaterialScale, _Area1MaterialRotation, _Area1MaterialOffset.xy)), _Area1PatternTexture, _Area1Material, at, across, up));
    if (weights.g > 0.0) joined += weights.g * sqrt(regionShown(Region(_Area2Color.rgb,
        vec4(_Area2PatternScale, _Area2PatternRotation, _Area2PatternOffset.xy),
        _Area2PatternWholeAt, _Area2PatternFrontRight, _Area2PatternFrontLeft,
        vec4(_Area2PatternHue, _Area2PatternSaturation, _Area2PatternGain, _Area2PatternDuoContrast),
        _Area2PatternDuotone, _Area2PatternDuoColor1.rgb, _Area2PatternDuoColor2.rgb,
        vec4(_Area2MaterialScale, _Area2MaterialRotation, _Area2MaterialOffset.xy)), _Area2PatternTexture, _Area2Material, at, across, up));
    if (weights.b > 0.0) joined += weights.b * sqrt(regionShown(Region(_Area3Color.rgb,
        vec4(_Area3PatternScale, _Area3PatternRotation, _Area3PatternOffset.xy),
        _Area3PatternWholeAt, _Area3PatternFrontRight, _Area3PatternFrontLeft,
        vec4(_Area3PatternHue, _Area3PatternSaturation, _Area3PatternGain, _Area3PatternDuoContrast),
        _Area3PatternDuotone, _Area3PatternDuoColor1.rgb, _Area3PatternDuoColor2.rgb,
        vec4(_Area3MaterialScale, _Area3MaterialRotation, _Area3MaterialOffset.xy)), _Area3PatternTexture, _Area3Material, at, across, up));
    if (weights.a > 0.0) joined += weights.a * sqrt(regionShown(Region(_Area4Color.rgb,
        vec4(_Area4PatternScale, _Area4PatternRotation, _Area4PatternOffset.xy),
        _Area4PatternWholeAt, _Area4PatternFrontRight, _Area4PatternFrontLeft,
        vec4(_Area4PatternHue, _Area4PatternSaturation, _Area4PatternGain, _Area4PatternDuoContrast),
        _Area4PatternDuotone, _Area4PatternDuoColor1.rgb, _Area4PatternDuoColor2.rgb,
        vec4(_Area4MaterialScale, _Area4MaterialRotation, _Area4MaterialOffset.xy)), _Area4PatternTexture, _Area4Material, at, across, up));
    float share = dot(weights, vec4(1.0));
    vec3 custom = (1.0 - share) * own.rgb + joined * joined / max(share, 0.001);
    vec3 base = mix(own.rgb, custom, _CustomColors);
    // Its colours are multiplied by their alpha as they are stored, so that is how they are joined, too.
    vec4 decal = texture(_DecalAlbedoTransparency, at);
    if (decal.a > 0.0) base = asLight(asDisplayed(base) * (1.0 - decal.a) + asDisplayed(decal.rgb));
    return vec4(base, own.a);
}
