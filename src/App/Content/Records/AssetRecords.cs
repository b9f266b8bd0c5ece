/*
 * Gives the rows of the asset tables a typed shape for each catalogue, from faces and makeup to
 * clothes and the templates they are designed from. ContentRecordConverter fills the constructor's
 * parameters, finding each by a name in its Column attribute. A missing column leaves a number or
 * enumeration at 0 and a text or list null; a list that is null under its display name becomes an
 * empty one. The names of enumeration members are therefore part of the data format, and the
 * member with the value 0 is what an absent column means.
 */
using System.Runtime.Serialization;
using Moxaris.Engine.Files;
using Moxaris.MakeupPresets;
using Newtonsoft.Json;

namespace Moxaris.Models;

// What the content tables say about the assets of the catalogues. Pickers list them by their order.

public enum CmsAssetStatus { Active = 0, Inactive = 1 }

/// <summary>For everybody, or for those who own it.</summary>
public enum CmsAssetDomain { DefaultCloset = 0, NFT = 1 }

/// <summary>
/// Rows name these members as text, so renaming one makes the rows that use it unreadable. A row
/// without a type counts as FacePreset.
/// </summary>
public enum AvatarDnaAssetType
{
    /// <summary>
    /// The converter also accepts a number, so 5 in a row reads as HairColor; renumbering would
    /// change what such a row means.
    /// </summary>
    FacePreset = 0, EyeColor = 1, EyeBrowColor = 2, FacialHairColor = 3, SkinColorIcon = 4, HairColor = 5, SkinColor = 6, FaceBlendShape = 7,
}

/// <summary>
/// None has the value 0, so an asset whose row gives no subcategory reads as None without an error.
/// </summary>
public enum AvatarDnaAssetSubcategory { None = 0, Lips = 1, Jaw = 2, Nose = 3, Eyes = 4, Brow = 5 }

/// <summary>A face, a part of one, or a colour of the avatar.</summary>
[JsonConverter(typeof(ContentRecordConverter))]
public record struct AvatarDnaAssetMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("display_name", "Display Name")] string? DisplayName,
    [Column("guid", "Guid")] string? Guid,
    [Column("status", "Final Status")] CmsAssetStatus Status,
    [Column("tags", "Tags")] List<string>? Tags,
    [Column("order_", "Order")] int Order,
    [Column("asset_type", "Asset Type")] AvatarDnaAssetType AssetType,
    [Column("subcategory", "Subcategory")] AvatarDnaAssetSubcategory Subcategory);

/// <summary>
/// There is no None here: a row that lacks its type reads as MakeupColorPreset.
/// </summary>
public enum AvatarMakeupAssetType { MakeupColorPreset = 0, Makeup = 1 }

/// <summary>
/// Each parameter needs a Column attribute, as the converter uses it without checking for null.
/// Names are matched with exact case. A misspelt one raises no error but leaves the default, which
/// for Status is Active. Being a struct, a default record has null texts and isn't null itself.
/// </summary>
[JsonConverter(typeof(ContentRecordConverter))]
public record struct AvatarMakeupAssetMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("display_name", "Display Name")] string? DisplayName,
    [Column("guid", "Guid")] string? Guid,
    [Column("status", "Final Status")] CmsAssetStatus Status,
    [Column("tags", "Tags")] List<string>? Tags,
    [Column("order_", "Order")] int Order,
    [Column("asset_type", "Asset Type")] AvatarMakeupAssetType AssetType,
    [Column("subcategory", "Subcategory")] MakeupPresetCategory Subcategory);

/// <summary>
/// None stands for a row that gives no type.
/// </summary>
public enum AvatarTattooAssetType { None = 0, TattooTemplate = 1 }

/// <summary>
/// Any text other than a member's name can't be read, so a new subcategory has to be added here
/// before the table uses it.
/// </summary>
public enum AvatarTattooAssetSubcategory { None = 0 }

/// <summary>
/// Reading goes by column name, so parameters can change places without harm to it; code that
/// builds or deconstructs the record by position would break.
/// </summary>
[JsonConverter(typeof(ContentRecordConverter))]
public record struct AvatarTattooAssetMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("display_name", "Display Name")] string? DisplayName,
    [Column("guid", "Guid")] string? Guid,
    [Column("status", "Final Status")] CmsAssetStatus Status,
    [Column("tags", "Tags")] List<string>? Tags,
    [Column("order_", "Order")] int Order,
    [Column("asset_type", "Asset Type")] AvatarTattooAssetType AssetType,
    [Column("subcategory", "Subcategory")] AvatarTattooAssetSubcategory Subcategory);

/// <summary>A picture to print on clothes.</summary>
[JsonConverter(typeof(ContentRecordConverter))]
public sealed record AvatarImageLibraryAssetMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("asset_name", "Asset Name")] string? DisplayName,
    [Column("guid", "Guid")] string? Guid,
    [Column("asset_type", "Asset Type")] ImageLibraryAssetType AssetType,
    [Column("category", "Category")] ImageLibraryCategory Category,
    [Column("status", "Status")] string? Status,
    [Column("order_", "Order")] int Order,
    [Column("creator")] string? Creator,
    [Column("creator_attribution")] string? CreatorAttribution);

/// <summary>A surface that clothes can be made of.</summary>
[JsonConverter(typeof(ContentRecordConverter))]
public sealed record AvatarMaterialAssetMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("display_name", "Display Name")] string? DisplayName,
    [Column("asset_type", "Asset Type")] string? AssetType,
    [Column("category", "Category")] string? Category,
    [Column("guid", "Guid")] string? Guid,
    [Column("status", "Status")] string? Status,
    [Column("order_", "Order")] int Order);

/// <summary>Something ready to wear.</summary>
[Stored("ready-made piece")]
[JsonConverter(typeof(ContentRecordConverter))]
public record struct AvatarPresetWearableMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("guid", "Guid")] string? Guid,
    [Column("name", "Display Name")] string? DisplayName,
    [Column("final_status", "Final Status")] CmsAssetStatus Status,
    [Column("asset_domain", "Asset Domain")] CmsAssetDomain Domain,
    [Column("tags", "Tags")] List<string>? Tags,
    [Column("order_", "Order")] int Order,
    [Column("subcategory", "Subcategory")] WardrobeSubcategory Subcategory,
    [Column("warehouse_cms_asset_address", "Warehouse CMS Asset Address")] string? WarehouseCmsAssetAddress);

/// <summary>
/// The tables spell these types with a space, so the EnumMember texts link them to the members. The
/// numbers matter too: templates are sorted by type in descending order, which puts Generative
/// ahead of Basic.
/// </summary>
public enum AvatarUgcWearableType
{
    /// <summary>
    /// Also the type of a row that gives none, since 0 is the default.
    /// </summary>
    [EnumMember(Value = "UGCW Basic")] Basic = 0,
    [EnumMember(Value = "UGCW Generative")] Generative = 1,
}

/// <summary>Something to design clothes from.</summary>
[Stored("template")]
[JsonConverter(typeof(ContentRecordConverter))]
public record struct AvatarUgcWearableTemplateMetadata(
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("guid", "Guid")] string? Guid,
    [Column("display_name", "Display Name")] string? DisplayName,
    [Column("final_status", "Final Status")] CmsAssetStatus Status,
    [Column("asset_domain", "Asset Domain")] CmsAssetDomain Domain,
    [Column("tags", "Tags")] List<string>? Tags,
    [Column("order_", "Order")] int Order,
    [Column("asset_type", "Asset Type")] AvatarUgcWearableType AssetType,
    [Column("parent_static_asset_guid", "Parent Static Asset Guid")] List<string>? ParentAssetGuids,
    [Column("parent_static_asset_warehouse_cms_asset_address", "Parent Static Asset Warehouse CMS Asset Address")] List<string>? ParentAssetWarehouseCmsGuids,
    [Column("subcategory", "Subcategory")] WardrobeSubcategory Subcategory);
