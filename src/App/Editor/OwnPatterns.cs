using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>What both garment editors do with the user's own patterns, and how they speak of any.</summary>
internal static class OwnPatterns
{
    public const string Missing = "This pattern can't be loaded right now.";

    /// <summary>The newest first: their ids tell when they were made.</summary>
    public static async Task<List<string>> GetNewestFirstAsync(this ICustomPatternService own) =>
        [.. (await own.GetAllCustomPatternIdsAsync()).OrderDescending(StringComparer.Ordinal)];

    /// <summary>As the user last adjusted it: on this design, else where they keep it. Null when it can't be had, which is reported.</summary>
    /// <param name="usual">How those begin that come with the app.</param>
    /// <param name="mayBeOwn">Not so for what is known to come with the app. Nobody is asked for that.</param>
    public static async Task<Pattern?> GetAdjustedAsync(
        this ICustomPatternService own, string? id, PatternCache adjusted, Pattern usual, bool mayBeOwn = true)
    {
        if (adjusted.TryGetCachedPattern(id, out var known)) return known;
        return await Reported.OrDefault<Pattern>(async () =>
        {
            if (string.IsNullOrEmpty(id) || !mayBeOwn || !await own.DoesCustomPatternExistAsync(id)) return usual.WithPicture(id);
            var kept = await own.LoadCustomPatternAsync(id);
            using var picture = await own.LoadCustomPatternTextureAsync(id);
            return picture.IsAlive ? kept?.WithPicture(id) : null;
        });
    }

    /// <summary>The picture of any pattern, also of one that was deleted. The reference is the caller's.</summary>
    public static Task<Ref<Texture>> LoadPictureAsync(this IStyleAssetsService library, string id) =>
        CustomPatternNameFactory.IsId(id) ? library.PatternsProvider.LoadAssetAsync(id) : library.LoadPatternThumbnailAsync(id);

    /// <summary>The same in the colours in which the pattern comes onto cloth.</summary>
    public static async Task<Ref<Texture>> LoadPictureAsync(this IStyleAssetsService library, string id, ICustomPatternService own, PatternCache adjusted)
    {
        var picture = await library.LoadPictureAsync(id);
        if (!adjusted.TryGetCachedPattern(id, out var pattern) && CustomPatternNameFactory.IsId(id)) pattern = await own.LoadCustomPatternAsync(id);
        return picture.InColorsOf(pattern);
    }

    /// <summary>Keeps the picture as a new pattern, which begins whole. Null when that fails, which is reported.</summary>
    public static Task<Pattern?> AddAsync(this ICustomPatternService own, Texture picture, Pattern usual) => Reported.OrDefault(async () =>
    {
        var added = usual.DeepCopy();
        added.Type = PatternType.Picture;
        return await own.CreateOrUpdateCustomPatternAsync(picture, added, null) is { Length: > 0 } id ? added.WithPicture(id) : null;
    });

    /// <summary>When it fails, the user is told, and can try again.</summary>
    /// <param name="busy">Turns meanwhile.</param>
    /// <param name="isOfUse">Whether somebody still wants to try again.</param>
    public static async Task DeleteAsync(this ICustomPatternService own, string id, Spinner busy, Action onDeleted, Func<bool> isOfUse)
    {
        if (await busy.ShowWhile(() => Reported.OrDefault(() => own.DeletePatternAsync(id)))) onDeleted();
        else PassingNotice.ShowError("The pattern wasn't deleted", () => own.DeleteAsync(id, busy, onDeleted, isOfUse).Forget(), isOfUse);
    }

    // Scales count how often the picture repeats, so twice the scale is half the size.
    public static string SayScale(this PatternTemplate ranges, float scale) => PatternSliderView.Percent(ranges.Scale.Default / scale);

    public static string SaySaturation(this PatternTemplate ranges, float saturation) => PatternSliderView.Percent(saturation / ranges.Saturation.Default);

    public static string SayGain(this PatternTemplate ranges, float gain) => PatternSliderView.Percent(gain / ranges.Gain.Default);

    private static Pattern WithPicture(this Pattern pattern, string? id)
    {
        var copy = pattern.DeepCopy();
        copy.TextureId = id ?? "";
        return copy;
    }
}
