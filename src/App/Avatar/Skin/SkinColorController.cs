using System.Globalization;

namespace Moxaris.Components.Avatars;

public interface ISkinColorController
{
    /// <summary>Null after disposal.</summary>
    ColorAsset? CurrentColor { get; }

    /// <inheritdoc cref="IAssetSlotsController{TAsset}.GetWantedAssetId"/>
    string? WantedColorId { get; }

    event Action? Updated;

    /// <summary>The last wish wins. A colour that can't be had changes nothing.</summary>
    Task LoadAndSetSkinColorAsync(string? assetId);

    /// <param name="wantedId">What should be there, when this colour only stands in for it.</param>
    void SetSkinColor(ColorAsset? colorAsset, string? wantedId = null);

    /// <summary>Any colour; its text becomes the id.</summary>
    void SetSkinColor(Color color);

    bool IsColorEquipped(string? assetId);
}

/// <summary>The skin gets back the colour that it had when the controller is disposed.</summary>
public sealed class SkinColorController : ISkinColorController, IDisposable
{
    /// <summary>What the ids of free colours begin with. Stored avatars have them.</summary>
    private const string FreeColor = "color: ";

    /// <summary>Shown in place of what should be there and can't be had: the colour from before may be that of somebody else.</summary>
    private static readonly ColorAsset usual = FreeColorOf(new(0.624f, 0.467f, 0.369f));

    private static readonly int skinColorPropertyId = PropertyId.Of("_SkinColor");

    private readonly PluroSkinMoxariMaterial skinMaterial;
    private readonly IAssetLoader<ColorAsset> colorLoader;
    private readonly Color originalColor;
    private int requests;

    public SkinColorController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<ColorAsset> colorLoader)
    {
        (this.skinMaterial, this.colorLoader) = (skinMaterial, colorLoader);
        originalColor = skinMaterial.NonBakedMaterial?.GetColor(skinColorPropertyId) ?? default;
        var (r, g, b, a) = originalColor;
        CurrentColor = new(string.Create(CultureInfo.InvariantCulture, $"unknown-RGBA({r:F3}, {g:F3}, {b:F3}, {a:F3})"), originalColor);
    }

    public ColorAsset? CurrentColor { get; private set; }

    /// <summary>The colour that the skin should have and that hasn't come.</summary>
    /// <inheritdoc cref="AssetSlotsController{TAsset}.MissingAssetIds"/>
    public string? MissingColorId { get; private set; }

    public string? WantedColorId => MissingColorId ?? CurrentColor?.Id;

    public event Action? Updated;

    /// <inheritdoc cref="IAssetSlotsController{TAsset}.Expect"/>
    public void Expect(string? assetId) => MissingColorId = string.IsNullOrEmpty(assetId) || IsColorEquipped(assetId) ? null : assetId;

    public async Task LoadAndSetSkinColorAsync(string? assetId)
    {
        if (assetId == null) return;
        var request = ++requests;
        if (IsColorEquipped(assetId))
        {
            Show(CurrentColor!);
            return;
        }
        if (IsFree(assetId, out var free))
        {
            SetSkinColor(free);
            return;
        }
        using var color = await colorLoader.LoadAsync(assetId, AssetLod.Mid);
        if (request != requests) return;
        if (color.Item != null) SetSkinColor(color.Item);
        else if (assetId == MissingColorId) Show(usual, assetId);
    }

    public void SetSkinColor(ColorAsset? colorAsset, string? wantedId = null)
    {
        if (colorAsset?.Id == null) return;
        requests++;
        Show(colorAsset, wantedId == colorAsset.Id ? null : wantedId);
    }

    public void SetSkinColor(Color color) => SetSkinColor(FreeColorOf(color));

    public bool IsColorEquipped(string? assetId) => assetId == CurrentColor?.Id;

    public void Dispose()
    {
        requests++;
        (Updated, CurrentColor) = (null, null);
        Write(originalColor);
    }

    /// <summary>Whether the id says itself which colour it is. Nobody else knows it.</summary>
    internal static bool IsFree(string? assetId, out Color color)
    {
        color = default;
        return assetId?.StartsWith(FreeColor, StringComparison.Ordinal) == true && Color.TryParseHex(assetId[FreeColor.Length..], out color);
    }

    private static ColorAsset FreeColorOf(Color color) => new(FreeColor + color.ToHex(), color);

    private void Show(ColorAsset color, string? missingId = null)
    {
        var isSame = IsColorEquipped(color.Id);
        if (isSame && missingId == MissingColorId) return;
        MissingColorId = missingId;
        if (!isSame) Write((CurrentColor = color).Color);
        Updated?.Invoke();
    }

    private void Write(Color color)
    {
        if (skinMaterial.NonBakedMaterial is not { } material) return;
        material.SetColor(skinColorPropertyId, color);
        skinMaterial.NotifyUpdate();
    }
}
