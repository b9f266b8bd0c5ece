using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Utils;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.Customization.Designer;

/// <summary>Changes how a region looks. The colours that come with the template hide all styles of a piece, so the first change takes them off.</summary>
public abstract class UgcRegionCommand(CustomizableUgcWearable customizableUgcWearable) : UgcEditingCommand(customizableUgcWearable)
{
    protected bool UsedDefaultColors { get; } = customizableUgcWearable.GetCurrentSplit()?.UseDefaultColors == true;

    protected sealed override Task ExecuteModificationAsync(CancellationToken cancellationToken) => ApplyAsync(Change, useDefaultColors: false);

    protected sealed override Task UndoModificationAsync(CancellationToken cancellationToken) => ApplyAsync(ChangeBack, UsedDefaultColors);

    protected abstract void Change(Region region);

    protected abstract void ChangeBack(Region region);

    private Task ApplyAsync(Action<Region> change, bool useDefaultColors)
    {
        if (Region is { } region)
        {
            change(region);
            Split!.UseDefaultColors = useDefaultColors;
        }
        return Task.CompletedTask;
    }
}

/// <summary>Gives a region another style. It keeps copies of its own, so nobody changes what it brings back.</summary>
public sealed class UgcEditingStyleCommand : UgcRegionCommand
{
    private readonly Style? previousStyle;

    /// <param name="previousStyle">Comes back with an undo; the present one when it is left out.</param>
    public UgcEditingStyleCommand(CustomizableUgcWearable customizableUgcWearable, Style style, Style? previousStyle)
        : this(customizableUgcWearable, previousStyle) =>
        style.DeepCopy(Style);

    /// <param name="pattern">Null leaves the present one.</param>
    /// <param name="previousPattern">Comes back with an undo; the present one when it is left out.</param>
    public UgcEditingStyleCommand(CustomizableUgcWearable customizableUgcWearable, Pattern? pattern, Pattern? previousPattern)
        : this(customizableUgcWearable, previousStyle: null)
    {
        if (pattern != null) pattern.DeepCopy(ref Style.Pattern);
        if (previousPattern != null && previousStyle != null) previousPattern.DeepCopy(ref previousStyle.Pattern);
    }

    /// <param name="patternId">Null takes the pattern off.</param>
    public UgcEditingStyleCommand(CustomizableUgcWearable customizableUgcWearable, string? patternId) : this(customizableUgcWearable, previousStyle: null) =>
        Style.Pattern?.TextureId = patternId;

    /// <summary>A plain colour takes the pattern off.</summary>
    public UgcEditingStyleCommand(CustomizableUgcWearable customizableUgcWearable, Color color)
        : this(customizableUgcWearable, patternId: null) => Style.Color = color;

    private UgcEditingStyleCommand(CustomizableUgcWearable customizableUgcWearable, Style? previousStyle) : base(customizableUgcWearable)
    {
        Style = Region?.Style?.DeepCopy() ?? new();
        this.previousStyle = (previousStyle ?? Region?.Style)?.DeepCopy();
    }

    /// <summary>May still change while the user tries colours; executed again, it shows.</summary>
    public Style Style { get; }

    public override bool ChangesNothing => !UsedDefaultColors && Style.IsEquivalentTo(previousStyle);

    protected override void Change(Region region) => Style.DeepCopy(ref region.Style);

    protected override void ChangeBack(Region region) => previousStyle.DeepCopy(ref region.Style);
}

/// <summary>Makes a region of another cloth.</summary>
public sealed class UgcEditingSurfaceTextureCommand(CustomizableUgcWearable customizableUgcWearable, string? surfaceTextureId)
    : UgcRegionCommand(customizableUgcWearable)
{
    private readonly string? previousSurfaceTextureId = customizableUgcWearable.GetCurrentStyle()?.SurfaceTextureId;

    protected override void Change(Region region) => region.Style?.SurfaceTextureId = surfaceTextureId;

    protected override void ChangeBack(Region region) => region.Style?.SurfaceTextureId = previousSurfaceTextureId;
}
