// The colour of skin with everything that is painted on it.
uniform vec4 _SkinColor;
uniform sampler2D _Detail;                  // darker or redder places; white leaves the colour as it is
uniform vec4 _HeadArea;                     // the head's place on the texture: corner and size
uniform sampler2D _Freckles;
uniform vec4 _FrecklesColor;
uniform sampler2D _Blush;
uniform vec4 _BlushColor1;
uniform vec4 _BlushColor2;
uniform vec4 _BlushColor3;
uniform sampler2D _Eyeshadow;
uniform vec4 _EyeshadowColor1;
uniform vec4 _EyeshadowColor2;
uniform vec4 _EyeshadowColor3;
uniform sampler2D _Lipstick;
uniform vec4 _LipstickColor1;
uniform vec4 _LipstickColor2;
uniform vec4 _LipstickColor3;
uniform sampler2D _FaceGems;
uniform vec4 _FaceGemsColor1;
uniform vec4 _FaceGemsColor2;
uniform vec4 _FaceGemsColor3;
uniform sampler2D _Stickers;
uniform sampler2DArray _Tattoos;
uniform float _Tattoo1PosX, _Tattoo1PosY, _Tattoo1Rotation, _Tattoo1Scale;
uniform float _Tattoo2PosX, _Tattoo2PosY, _Tattoo2Rotation, _Tattoo2Scale;
uniform float _Tattoo3PosX, _Tattoo3PosY, _Tattoo3Rotation, _Tattoo3Scale;
uniform float _Tattoo4PosX, _Tattoo4PosY, _Tattoo4Rotation, _Tattoo4Scale;
uniform float _Tattoo5PosX, _Tattoo5PosY, _Tattoo5Rotation, _Tattoo5Scale;
uniform float _Tattoo6PosX, _Tattoo6PosY, _Tattoo6Rotation, _Tattoo6Scale;
uniform float _Tattoo7PosX, _Tattoo7PosY, _Tattoo7Rotation, _Tattoo7Scale;
uniform float _Tattoo8PosX, _Tattoo8PosY, _Tattoo8Rotation, _Tattoo8Scale;

struct Skin
{
    vec3 color;
    float gems;         // how much of the place is covered by them
    float lips;
};

// A mask's three channels carry three colours, its alpha how much they cover.
void paint(inout vec3 color, vec4 mask, vec3 first, vec3 second, vec3 third)
{
    vec3 mixed = (mask.r * first + mask.g * second + mask.b * third) / max(mask.r + mask.g + mask.b, 0.001);
    color = mix(color, mixed, mask.a);
}

float lightness(vec3 color) { return dot(color, vec3(0.2126, 0.7152, 0.0722)); }

// Powder takes on the depth of the skin, or it would lie on dark skin like chalk, or shine.
vec3 sheer(vec3 powder, float lightest)
{
    return powder * min(1.0, lightest / max(lightness(powder), 0.001));
}

void tattoo(inout vec3 color, vec2 at, int slice, float x, float y, float rotation, float scale)
{
    if (scale <= 0.0) return;
    float angle = radians(rotation);
    vec2 away = at - (vec2(x, y) + 1.0) / 2.0;
    vec2 place = vec2(cos(angle) * away.x - sin(angle) * away.y, sin(angle) * away.x + cos(angle) * away.y) * scale + 0.5;
    vec2 right = dFdx(place), up = dFdy(place);
    if (any(lessThan(place, vec2(0))) || any(greaterThan(place, vec2(1)))) return;
    vec4 ink = textureGrad(_Tattoos, vec3(place, slice), right, up);
    color = mix(color, ink.rgb, ink.a);
}

Skin skinAt(vec2 at)
{
    Skin skin = Skin(_SkinColor.rgb * texture(_Detail, at).rgb, 0.0, 0.0);
    vec2 face = (at - _HeadArea.xy) / _HeadArea.zw;
    if (all(greaterThanEqual(face, vec2(0))) && all(lessThanEqual(face, vec2(1))))
    {
        // How light each kind can be. Freckles are darker than deep skin; fair and medium skin shows all colours as they are.
        float depth = lightness(_SkinColor.rgb);
        float freckle = depth * depth * 4.0, rouge = depth * 1.8, shadow = max(0.015 + depth * 1.5, depth * depth * 11.0);
        skin.color = mix(skin.color, sheer(_FrecklesColor.rgb, freckle), texture(_Freckles, face).a);
        paint(skin.color, texture(_Blush, face), sheer(_BlushColor1.rgb, rouge), sheer(_BlushColor2.rgb, rouge), sheer(_BlushColor3.rgb, rouge));
        paint(skin.color, texture(_Eyeshadow, face),
            sheer(_EyeshadowColor1.rgb, shadow), sheer(_EyeshadowColor2.rgb, shadow), sheer(_EyeshadowColor3.rgb, shadow));
        vec4 lipstick = texture(_Lipstick, face);
        paint(skin.color, lipstick, _LipstickColor1.rgb, _LipstickColor2.rgb, _LipstickColor3.rgb);
        vec4 gems = texture(_FaceGems, face);
        paint(skin.color, gems, _FaceGemsColor1.rgb, _FaceGemsColor2.rgb, _FaceGemsColor3.rgb);
        vec4 sticker = texture(_Stickers, face);
        skin.color = mix(skin.color, sticker.rgb, sticker.a);
        skin.gems = gems.a;
        skin.lips = lipstick.a;
    }
    tattoo(skin.color, at, 0, _Tattoo1PosX, _Tattoo1PosY, _Tattoo1Rotation, _Tattoo1Scale);
    tattoo(skin.color, at, 1, _Tattoo2PosX, _Tattoo2PosY, _Tattoo2Rotation, _Tattoo2Scale);
    tattoo(skin.color, at, 2, _Tattoo3PosX, _Tattoo3PosY, _Tattoo3Rotation, _Tattoo3Scale);
    tattoo(skin.color, at, 3, _Tattoo4PosX, _Tattoo4PosY, _Tattoo4Rotation, _Tattoo4Scale);
    tattoo(skin.color, at, 4, _Tattoo5PosX, _Tattoo5PosY, _Tattoo5Rotation, _Tattoo5Scale);
    tattoo(skin.color, at, 5, _Tattoo6PosX, _Tattoo6PosY, _Tattoo6Rotation, _Tattoo6Scale);
    tattoo(skin.color, at, 6, _Tattoo7PosX, _Tattoo7PosY, _Tattoo7Rotation, _Tattoo7Scale);
    tattoo(skin.color, at, 7, _Tattoo8PosX, _Tattoo8PosY, _Tattoo8Rotation, _Tattoo8Scale);
    return skin;
}

uniform sampler2D _NormalMap;
uniform sampler2D _MetallicSmoothness;
uniform float _Smoothness;

float skinMetallic(Skin skin) { return 0.35 * skin.gems; }

float skinSmoothness(Skin skin, vec2 at)
{
    return mix(mix(texture(_MetallicSmoothness, at).a * _Smoothness, 0.62, skin.lips), 0.92, skin.gems);
}
