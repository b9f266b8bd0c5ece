/*
 * Deals shuffled icons out to the cells and then tints each cell's background with a colour found
 * in its icon. OnCreated sets the pictures, which ShowTint, begun in OnStart, reads; GridItems and
 * Icons must therefore be set before creation.
 */
using System.Diagnostics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Gives each of some cells another picture, and the colour of that picture behind it.</summary>
public sealed class TemporaryMockThiftableList : Component
{
    private const float Tint = 0.35f;

    private readonly ProminentColorResourcesService prominentColorResourcesService = new();

    public IReadOnlyList<UserProfileDesignGridObject> GridItems { get; set; } = [];

    /// <summary>At least one for each cell.</summary>
    public IReadOnlyList<Sprite> Icons { get; set; } = [];

    protected override void OnCreated()
    {
        // A copy, since Shuffle reorders in place.
        var left = Icons.ToArray();
        Random.Shared.Shuffle(left);
        // Zip ends with the shorter list, so surplus icons go unused.
        foreach (var (cell, icon) in GridItems.Zip(left)) (cell.picture.Sprite, cell.picture.Enabled) = (icon, true);
    }

    protected override void OnStart()
    {
        foreach (var cell in GridItems) ShowTint(cell).Forget();
    }

    protected override void OnDestroyed() => prominentColorResourcesService.Dispose();

    private async Task ShowTint(UserProfileDesignGridObject cell)
    {
        var watch = Stopwatch.StartNew();
        var texture = cell.picture.Sprite!.Texture;
        var found = await prominentColorResourcesService.TryGetColor(texture.Name, texture, new(Shader.Get("Moxaris/ColorPresetIcon")));
        // 35 percent of the found colour over the raised one: a channel of 1 there and 0 in the
        // found colour gives 0.65.
        cell.background.Color = Color.Lerp(StyleSheet.Light.Raised, found.Color, Tint);
        Engine.Log.Info($"Result By Using Resource: {watch.Elapsed}");
    }
}
