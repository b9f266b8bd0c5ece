using System.Globalization;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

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

    private static readonly int _skinColorPropertyId = PropertyId.Of("_SkinColor");

    private readonly PluroSkinMoxariMaterial _skinMaterial;
    private readonly IAssetLoader<ColorAsset> _colorLoader;
    private readonly Color _originalColor;
    private int _requests;

    public SkinColorController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<ColorAsset> colorLoader)
    {
        (_skinMaterial, _colorLoader) = (skinMaterial, colorLoader);
        _originalColor = skinMaterial.NonBakedMaterial?.GetColor(_skinColorPropertyId) ?? default;
        var (r, g, b, a) = _originalColor;
        CurrentColor = new(string.Create(CultureInfo.InvariantCulture, $"unknown-RGBA({r:F3}, {g:F3}, {b:F3}, {a:F3})"), _originalColor);
    }

    public ColorAsset? CurrentColor { get; private set; }

    public event Action? Updated;

    public async Task LoadAndSetSkinColorAsync(string? assetId)
    {
        if (assetId == null) return;
        var request = ++_requests;
        if (assetId == CurrentColor?.Id) return;
        if (assetId.StartsWith(FreeColor, StringComparison.Ordinal) && Color.TryParseHex(assetId[FreeColor.Length..], out var free))
        {
            SetSkinColor(free);
            return;
        }
        using var color = await _colorLoader.LoadAsync(assetId, AssetLod.Mid);
        if (request == _requests) SetSkinColor(color.Item);
    }

    public void SetSkinColor(ColorAsset? colorAsset)
    {
        if (colorAsset?.Id == null) return;
        _requests++;
        if (colorAsset.Id == CurrentColor?.Id) return;
        CurrentColor = colorAsset;
        Write(colorAsset.Color);
        Updated?.Invoke();
    }

    public void SetSkinColor(Color color) => SetSkinColor(new ColorAsset(FreeColor + color.ToHex(), color));

    public bool IsColorEquipped(string? assetId) => assetId == CurrentColor?.Id;

    public void Dispose()
    {
        _requests++;
        (Updated, CurrentColor) = (null, null);
        Write(_originalColor);
    }

    private void Write(Color color)
    {
        if (_skinMaterial.NonBakedMaterial is not { } material) return;
        material.SetColor(_skinColorPropertyId, color);
        _skinMaterial.NotifyUpdate();
    }
}
