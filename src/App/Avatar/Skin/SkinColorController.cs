using System.Globalization;

namespace Moxaris.Components.Avatars;

public interface ISkinColorController
{
    /// <summary>Null after disposal.</summary>
    ColorAsset? CurrentColor { get; }

    event Action? Updated;

    /// <summary>The last wish wins. A colour that can't be had changes nothing.</summary>
    Task LoadAndSetSkinColorAsync(string? assetId);

    void SetSkinColor(ColorAsset? colorAsset);

    /// <summary>Any colour; its text becomes the id.</summary>
    void SetSkinColor(Color color);

    bool IsColorEquipped(string? assetId);
}

/// <summary>The skin gets back the colour that it had when the controller is disposed.</summary>
public sealed class SkinColorController : ISkinColorController, IDisposable
{
    /// <summary>What the ids of free colours begin with. Stored avatars have them.</summary>
    private const string FreeColor = "color: ";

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

    /// <inheritdoc cref="AssetSlotsController{TAsset}.Expect"/>
    public void Expect(string? assetId) => MissingColorId = string.IsNullOrEmpty(assetId) || HasCome(assetId) ? null : assetId;

    public async Task LoadAndSetSkinColorAsync(string? assetId)
    {
        if (assetId == null) return;
        var request = ++requests;
        if (HasCome(assetId))
        {
            ForgetMissing();
            return;
        }
        if (assetId.StartsWith(FreeColor, StringComparison.Ordinal) && Color.TryParseHex(assetId[FreeColor.Length..], out var free))
        {
            SetSkinColor(free);
            return;
        }
        using var color = await colorLoader.LoadAsync(assetId, AssetLod.Mid);
        if (request == requests) SetSkinColor(color.Item);
    }

    public void SetSkinColor(ColorAsset? colorAsset)
    {
        if (colorAsset?.Id == null) return;
        requests++;
        if (HasCome(colorAsset.Id))
        {
            ForgetMissing();
            return;
        }
        (CurrentColor, MissingColorId) = (colorAsset, colorAsset.IsStandIn ? colorAsset.Id : null);
        Write(colorAsset.Color);
        Updated?.Invoke();
    }

    public void SetSkinColor(Color color) => SetSkinColor(new ColorAsset(FreeColor + color.ToHex(), color));

    public bool IsColorEquipped(string? assetId) => assetId == CurrentColor?.Id;

    public void Dispose()
    {
        requests++;
        (Updated, CurrentColor) = (null, null);
        Write(originalColor);
    }

    private bool HasCome(string assetId) => CurrentColor is { IsStandIn: false } color && color.Id == assetId;

    private void ForgetMissing()
    {
        if (MissingColorId == null) return;
        MissingColorId = null;
        Updated?.Invoke();
    }

    private void Write(Color color)
    {
        if (skinMaterial.NonBakedMaterial is not { } material) return;
        material.SetColor(skinColorPropertyId, color);
        skinMaterial.NotifyUpdate();
    }
}
