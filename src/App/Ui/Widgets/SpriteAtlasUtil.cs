/*
 * Looks up a sprite by name and puts it on the Image of the same node, at creation or, with
 * _loadAtlasOnDemand, when SetSpriteFromAtlas is called.
 */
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
        // A failed lookup leaves the previous sprite in place.
        if (atlas?.Find(spriteName) is { } sprite) Get<Image>()!.Sprite = sprite;
        else Log.Error($"Sprite {spriteName} not found!");
    }

    protected override void OnCreated()
    {
        if (!_loadAtlasOnDemand) SetSpriteFromAtlas(Atlas, SpriteName);
    }
}
