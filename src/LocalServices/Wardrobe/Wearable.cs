/*
 * Holds one row of the wearables table and moves it between the database, the code and the JSON
 * that is sent. Query reads designs by a condition of the caller, and Store writes one back whole.
 * Being a record, it is copied using 'with' and compared by value, which is how TakenDesigns
 * notices that a design has changed.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Wardrobe;

/// <summary>A design of a user, as it is kept and as it is sent.</summary>
internal sealed record Wearable
{
    private const string UserPrefix = "USER#";

    public string? WearableId { get; set; }
    public string? BaseAssetName { get; set; }
    /// <summary>
    /// Underscores of the template become hyphens, so that the last underscore stands before the
    /// id: 'Hat_Red' with the id 7 gives 'Hat-Red_7'.
    /// </summary>
    public string FullAssetName => $"{BaseAssetName?.Replace('_', '-')}_{WearableId}";
    public string? Category { get; set; }
    public string? DisplayName { get; set; }
    public string? Description { get; set; }
    public string? WearableDefinition { get; set; }
    public string? CreatedBy { get; set; }
    public bool Thriftable { get; set; }
    public string? IconUrl { get; set; }
    public long? Created { get; set; }
    public long? LastModified { get; set; }

    [JsonIgnore] public long Icons { get; set; }
    [JsonIgnore] public string? TagsJson { get; set; }

    /// <summary>
    /// Only the text in TagsJson is stored, so two designs with the same tags are equal. An array
    /// in a field would be compared by reference, and each save would look like a change.
    /// </summary>
    public string[]? Tags
    {
        get => TagsJson is null ? null : JsonSerializer.Deserialize<string[]>(TagsJson);
        set => TagsJson = value is null ? null : JsonSerializer.Serialize(value);
    }

    /// <summary>The social back end names creators with a prefix, the main one without.</summary>
    public Wearable ForSocial()
    {
        // This changes the object itself, so call it once, on a design that won't be stored
        // afterwards.
        CreatedBy = UserPrefix + CreatedBy;
        return this;
    }

    public static string? PlainUserId(string? userId) =>
        userId?.StartsWith(UserPrefix, StringComparison.Ordinal) == true ? userId[UserPrefix.Length..] : userId;

    /// <summary>
    /// The condition becomes part of the SQL, so whatever a request sends belongs in the values.
    /// Tags are read under the name of TagsJson, as the column holds text and not an array.
    /// </summary>
    public static IEnumerable<Wearable> Query(SqliteConnection db, string condition, object values) => db.Query<Wearable>(
        $"""
        select wearableId, baseAssetName, category, displayName, description, tags as tagsJson, wearableDefinition,
          createdBy, thriftable, iconUrl, icons, created, lastModified
        from wearables where {condition}
        """, values);

    /// <summary>
    /// The maker and the time of creation are written only with a new row; on conflict both stay as
    /// they are.
    /// </summary>
    public void Store(SqliteConnection db) => db.Execute(
        """
        insert into wearables (wearableId, createdBy, fullAssetName, baseAssetName, category, displayName, description, tags,
          wearableDefinition, thriftable, iconUrl, icons, created, lastModified)
        values (@WearableId, @CreatedBy, @FullAssetName, @BaseAssetName, @Category, @DisplayName, @Description, @TagsJson,
          @WearableDefinition, @Thriftable, @IconUrl, @Icons, @Created, @LastModified)
        on conflict do update set fullAssetName = excluded.fullAssetName, baseAssetName = excluded.baseAssetName,
          category = excluded.category, displayName = excluded.displayName, description = excluded.description, tags = excluded.tags,
          wearableDefinition = excluded.wearableDefinition, thriftable = excluded.thriftable, iconUrl = excluded.iconUrl,
          icons = excluded.icons, lastModified = excluded.lastModified
        """, this);
}
