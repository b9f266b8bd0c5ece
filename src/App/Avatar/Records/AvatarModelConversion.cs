/*
 * Converts avatars by way of a JSON envelope that holds the species, the thumbnail's address and
 * the definition as a nested string. Reading through TryParseToUserAvatar reports a bad record and
 * gives false, whereas GetDefinition lets the JSON exception reach its caller.
 */
using System.Diagnostics.CodeAnalysis;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Between the back end's record of an avatar and the app's. A record holds the definition, or an envelope around it.</summary>
public static class AvatarModelConversion
{
    public sealed class AvatarMetadataDefinition
    {
        /// <summary>
        /// Newtonsoft throws when this is missing or null, in reading and in writing. A bare
        /// definition therefore passes GetDefinition only with a species of its own:
        /// {"Species":"x"} has no inner definition and comes back unchanged.
        /// </summary>
        [JsonProperty(Required = Required.Always)] public string Species = "";
        public string? ThumbnailUrl;
        public string? Definition;
    }

    public static bool TryParseToUserAvatar([NotNullWhen(true)] Avatar? avatar, out UserAvatar userAvatar)
    {
        userAvatar = default;
        if (avatar == null) return false;
        try
        {
            var envelope = JsonConvert.DeserializeObject<AvatarMetadataDefinition>(avatar.Definition ?? "");
            if (string.IsNullOrEmpty(envelope?.Species)) throw new InvalidDataException("The species field is null or empty");
            // Created and LastModified are ticks, and a missing one becomes the present time.
            // Ticks beyond the range of DateTime throw, which the catch below turns into false,
            // with userAvatar still at its default.
            userAvatar = new(
                avatar.AvatarId, envelope.Species, GetDefinition(avatar.Definition!), envelope.ThumbnailUrl,
                GetDateTimeFromDecimal(avatar.Created), GetDateTimeFromDecimal(avatar.LastModified));
            return true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new InvalidDataException(
                "[AvatarModelConversion] couldn't deserialize the avatar metadata definition from the user's avatar with ID: " + avatar.AvatarId, exception));
            return false;
        }
    }

    /// <summary>Of what a record holds.</summary>
    /// <exception cref="JsonException">It is neither a definition nor an envelope around one.</exception>
    public static string GetDefinition(string stored) =>
        JsonConvert.DeserializeObject<AvatarMetadataDefinition>(stored)?.Definition is { Length: > 0 } inner ? inner : stored;

    public static Avatar ToAvatar(UserAvatar userAvatar) =>
        new("", Avatar.StatusEnum.Visible, Avatar.GenderEnum.Female, definition: GetMetadataDefinition(userAvatar));

    /// <summary>
    /// Species must not be null here, or the serializer throws; UserAvatarService.UpdateAsync calls
    /// this inside its try for that reason among others.
    /// </summary>
    public static string GetMetadataDefinition(UserAvatar userAvatar) => JsonConvert.SerializeObject(new AvatarMetadataDefinition
    {
        Species = userAvatar.Species!, ThumbnailUrl = userAvatar.ThumbnailUrl, Definition = userAvatar.Definition,
    });

    /// <summary>Counts ticks; without a value it is now.</summary>
    public static DateTime GetDateTimeFromDecimal(decimal? value) => value is { } ticks ? new((long)ticks) : DateTime.Now;
}
