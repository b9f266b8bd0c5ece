using Moxaris.Engine;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.Widgets;

/// <summary>Shows a sprite of an atlas by its name.</summary>
public sealed class SpriteAtlasUtil : Component
{
    [Authored] public SpriteAtlas? _atlas;
    [Authored] public string _spriteName = "";
    [Authored] public bool _loadAtlasOnDemand;

    public void SetSpriteFromAtlas(SpriteAtlas? atlas, string spriteName)
    {
        (_atlas, _spriteName) = (atlas, spriteName);
        if (atlas?.Find(spriteName) is { } sprite) Get<Image>()!.Sprite = sprite;
        else Log.Error($"Sprite {spriteName} not found!");
    }

    protected override void OnCreated()
    {
        if (!_loadAtlasOnDemand) SetSpriteFromAtlas(_atlas, _spriteName);
    }
}
