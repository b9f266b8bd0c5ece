namespace Moxaris.UI.Widgets;

/// <summary>Shows a sprite of an atlas by its name.</summary>
public sealed class SpriteAtlasUtil : Component
{
    [Authored] public SpriteAtlas? Atlas;
    [Authored] public string SpriteName = "";
    [Authored] public bool _loadAtlasOnDemand;

    public void SetSpriteFromAtlas(SpriteAtlas? atlas, string spriteName)
    {
        (Atlas, SpriteName) = (atlas, spriteName);
        if (atlas?.Find(spriteName) is { } sprite) Get<Image>()!.Sprite = sprite;
        else CrashReporter.LogError($"Sprite {spriteName} not found!");
    }

    protected override void OnCreated()
    {
        if (!_loadAtlasOnDemand) SetSpriteFromAtlas(Atlas, SpriteName);
    }
}

/// <summary>Shows the atlas's sprite that has the name of its own one.</summary>
public sealed class ImageFromAtlas : Component
{
    [Authored] public SpriteAtlas? atlas;
    [Authored] public string spriteId = "";
    [Authored] public Image? _image;

    protected override void OnCreated()
    {
        _image ??= Get<Image>()!;
        if (atlas == null)
        {
            CrashReporter.LogWarning("[ImageFromAtlas] can't find the atlas");
            return;
        }
        if (_image.Sprite != null) spriteId = _image.Sprite.Name;
        if (atlas.Find(spriteId) is { } sprite) _image.Sprite = sprite;
        else CrashReporter.LogWarning("[ImageFromAtlas] sprite not found " + spriteId);
    }
}
