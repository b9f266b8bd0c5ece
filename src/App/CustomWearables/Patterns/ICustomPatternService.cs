using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Moxaris.Components.Api.CloudSave;
using Moxaris.CustomWearables.Model;

namespace Moxaris.Components.Avatars.Context;

/// <summary>Patterns that people made of their own pictures.</summary>
public interface ICustomPatternService
{
    Task InitializeAsync();

    /// <summary>Whether it is one of the user's own.</summary>
    Task<bool> DoesCustomPatternExistAsync(string? patternId);

    /// <summary>The id of its owner, if that is somebody else.</summary>
    Task<string?> DoesCustomPatternFromOtherUser(string patternId);

    Task<int> GetCustomPatternsCountAsync();

    Task<List<string>> GetAllCustomPatternIdsAsync();

    /// <summary>The caller's reference; empty when there is no such pattern.</summary>
    Task<Ref<Texture>> LoadCustomPatternTextureAsync(string customPatternId);

    /// <summary>The picture of another user's pattern.</summary>
    Task<Ref<Texture>> LoadCustomPatternTextureAsync(string userId, string customPatternId);

    /// <summary>The picture of a pattern that the user deleted. Clothes that have it keep it.</summary>
    Task<Ref<Texture>> LoadDeletedPatternTextureAsync(string customPatternId);

    Task<Pattern?> LoadCustomPatternAsync(string customPatternId);

    /// <returns>The id under which it is stored; null when it isn't.</returns>
    Task<string?> CreateOrUpdateCustomPatternAsync(Texture newPattern, Pattern? pattern, string? customPatternId);

    /// <summary>Takes it off the list.</summary>
    Task<bool> DeletePatternAsync(string customPatternId);

    Task DeleteAllPatternsAsync();
}

/// <summary>The ids of own patterns. They tell whose a pattern is, so that others who wear it find its picture.</summary>
public static class CustomPatternNameFactory
{
    internal const string Time = "yyyy'-'MM'-'dd'T'HH'-'mm'-'ss.fffffffK";

    internal const string CustomPatternKey = "custom-pattern";
    private const int PartsOfAnId = 4, ShortestUserId = 36;

    /// <summary>Whether it is a pattern that somebody brought, whoever that is.</summary>
    public static bool IsId([NotNullWhen(true)] string? patternId) => patternId?.Contains(CustomPatternKey, StringComparison.Ordinal) == true;

    public static string? CreateNewName(string? userId)
    {
        if (!string.IsNullOrEmpty(userId))
            return string.Join('_', CustomPatternKey, userId, DateTime.UtcNow.ToString(Time, CultureInfo.InvariantCulture), Guid.NewGuid());
        CrashReporter.LogError("[CustomPatternNameFactory] Invalid Custom Pattern Name " + userId);
        return null;
    }

    public static string? GetUserIdFromCustomPatternId(string? patternId)
    {
        if (!string.IsNullOrEmpty(patternId))
            return patternId.Split('_') is { Length: PartsOfAnId } parts && parts[1].Length >= ShortestUserId ? parts[1] : null;
        CrashReporter.LogError("[CustomPatternNameFactory] Invalid Pattern Id " + patternId);
        return null;
    }
}

public sealed class PatternCloudSaveJsonSerializer : CloudJsonSerializer<Pattern>;
