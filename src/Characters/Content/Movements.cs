using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>What kind of movement it is, as its authors sort them.</summary>
public enum AnimationCategory { actions = 0, cameras = 1, dances = 2, emotions = 3, idles = 4, music = 5, poses = 6, rnd = 7, sports = 8, wearables = 9 }

/// <summary>What a thing moves on.</summary>
public enum ThingsAnimationHook { None = 0, Simple = 1, BiPed = 2, QuadPed = 3, BiWheel = 4, TriWheel = 5, QuadWheel = 6 }

/// <summary>One movement for looks.</summary>
public sealed class LooksAnimationContainer : OrderedDataAsset
{
    public string? AssetId { get; set; }

    public AnimationClip? Clip { get; set; }

    public Texture? Thumbnail { get; set; }
}

/// <summary>The movements of a thing.</summary>
public sealed class ThingsAnimationContainer : OrderedDataAsset
{
    public string? AssetId { get; set; }

    /// <inheritdoc cref="ThingsSplitContainer.Fbx"/>
    public Template? Fbx { get; set; }

    public ThingsAnimationHook[] AnimationHooks { get; set; } = [];
}
