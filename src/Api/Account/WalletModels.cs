/*
 * Holds the JSON bodies and answers of the wallet calls. The inputs for editions, wallets, mints
 * and purchases each carry an idempotency key next to their own values; WalletAsyncResponse brings
 * back the transaction's id. WalletUserData gathers a user's wallets and payment account for
 * GetUserWallet. Enum members carry their texts in EnumMember, and their numbers start at 1, so 0
 * names nothing.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class AddEditionInput(
    string? idempotencyKey = null, AddEditionInput.DesignSlotEnum? designSlot = null, string? name = null, decimal? collectionFlowId = null,
    AddEditionInput.RarityEnum? rarity = null, AddEditionInput.TypeEnum? type = null) : ApiModel<AddEditionInput>
{
    /// <summary>
    /// By convention a retry sends the same key, so that the receiver can tell it from a new order.
    /// Nothing here makes one up: the caller supplies it and keeps it for the retry.
    /// </summary>
    public string IdempotencyKey { get; set; } = Required(idempotencyKey);
    /// <summary>
    /// Null when left out, which is not the same as NIL, a member with a text of its own.
    /// </summary>
    public DesignSlotEnum? DesignSlot { get; set; } = designSlot;
    public string? Name { get; set; } = name;
    public decimal? CollectionFlowId { get; set; } = collectionFlowId;
    public RarityEnum? Rarity { get; set; } = rarity;
    public TypeEnum? Type { get; set; } = type;

    /// <summary>
    /// Only the first number is given and the others count up from it, so GLASSES is 2 and EARRINGS
    /// 19. A member put in between shifts the numbers after it but not the texts.
    /// </summary>
    public enum DesignSlotEnum
    {
        [EnumMember(Value = "EDITION_DESIGN_SLOT_NIL")] NIL = 1,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_GLASSES")] GLASSES,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_HELMET")] HELMET,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_MASK")] MASK,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_SHIRT")] SHIRT,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_JACKET")] JACKET,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_PANTS")] PANTS,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_SHOES")] SHOES,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_DRESS")] DRESS,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_HAT")] HAT,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_HOODIE")] HOODIE,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_SKIRT")] SKIRT,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_SHORTS")] SHORTS,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_BRACELET")] BRACELET,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_WATCH")] WATCH,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_NECKLACE")] NECKLACE,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_RING")] RING,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_SANDALS")] SANDALS,
        [EnumMember(Value = "EDITION_DESIGN_SLOT_EARRINGS")] EARRINGS,
    }

    /// <summary>
    /// After NIL the numbers rise from UNIQUE, 2, to COMMON, 7, so a greater number doesn't mean a
    /// rarer piece.
    /// </summary>
    public enum RarityEnum
    {
        [EnumMember(Value = "EDITION_RARITY_NIL")] NIL = 1,
        [EnumMember(Value = "EDITION_RARITY_UNIQUE")] UNIQUE,
        [EnumMember(Value = "EDITION_RARITY_LEGENDARY")] LEGENDARY,
        [EnumMember(Value = "EDITION_RARITY_EPIC")] EPIC,
        [EnumMember(Value = "EDITION_RARITY_RARE")] RARE,
        [EnumMember(Value = "EDITION_RARITY_STANDARD")] STANDARD,
        [EnumMember(Value = "EDITION_RARITY_COMMON")] COMMON,
    }

    public enum TypeEnum
    {
        [EnumMember(Value = "EDITION_TYPE_AVATAR_WEARABLE")] EDITIONTYPEAVATARWEARABLE = 1,
    }
}

public class WalletCreate(WalletCreate.BlockchainEnum blockchain = 0, string? idempotencyKey = null) : ApiModel<WalletCreate>
{
    /// <summary>
    /// Not nullable, unlike in WalletData and WalletDeleteResponse: left out, it is 0, which has no
    /// name, instead of null.
    /// </summary>
    public BlockchainEnum Blockchain { get; set; } = blockchain;
    public string IdempotencyKey { get; set; } = Required(idempotencyKey);

    public enum BlockchainEnum
    {
        [EnumMember(Value = "flow")] Flow = 1,
    }
}

public class MintNftInput(
    string? idempotencyKey = null, string? flowReceiverAddress = null, decimal? editionFlowId = null, decimal? quantity = null) : ApiModel<MintNftInput>
{
    public string IdempotencyKey { get; set; } = Required(idempotencyKey);
    public string? FlowReceiverAddress { get; set; } = flowReceiverAddress;
    public decimal? EditionFlowId { get; set; } = editionFlowId;
    public decimal? Quantity { get; set; } = quantity;
}

/// <summary>
/// Serves TransferNfts as well as PurchaseNfts; the receiver of a transfer is in the path, not in
/// here.
/// </summary>
public class PurchaseNftInput(string? idempotencyKey = null, List<decimal?>? nfts = null) : ApiModel<PurchaseNftInput>
{
    public string IdempotencyKey { get; set; } = Required(idempotencyKey);
    /// <summary>
    /// Both the list and its entries can be null, so check each before use.
    /// </summary>
    public List<decimal?>? Nfts { get; set; } = nfts;
}

public class WalletAsyncResponse(string? txnId = null) : ApiModel<WalletAsyncResponse>
{
    public string? TxnId { get; set; } = txnId;
}

public class WalletUserData(List<WalletData>? wallets = null, WalletPaymentData? payments = null) : ApiModel<WalletUserData>
{
    public List<WalletData>? Wallets { get; set; } = wallets;
    public WalletPaymentData? Payments { get; set; } = payments;
}

public class WalletData(WalletData.BlockchainEnum? blockchain = null, string? userId = null, string? address = null) : ApiModel<WalletData>
{
    public BlockchainEnum? Blockchain { get; set; } = blockchain;
    public string? UserId { get; set; } = userId;
    public string? Address { get; set; } = address;

    /// <summary>
    /// A type apart from WalletCreate.BlockchainEnum and WalletDeleteResponse.BlockchainEnum,
    /// though all three hold the same member: comparing them takes a cast, and a new chain has to
    /// be added to each.
    /// </summary>
    public enum BlockchainEnum
    {
        [EnumMember(Value = "flow")] Flow = 1,
    }
}

public class WalletPaymentData(string? paymentAccountId = null) : ApiModel<WalletPaymentData>
{
    public string? PaymentAccountId { get; set; } = paymentAccountId;
}

public class WalletDeleteResponse(
    WalletDeleteResponse.BlockchainEnum? blockchain = null, string? userId = null) : ApiModel<WalletDeleteResponse>
{
    public BlockchainEnum? Blockchain { get; set; } = blockchain;
    public string? UserId { get; set; } = userId;

    public enum BlockchainEnum
    {
        [EnumMember(Value = "flow")] Flow = 1,
    }
}
