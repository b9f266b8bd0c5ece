/*
 * Searches items by their flow IDs for the GraphQL service, or lists them when no IDs are given,
 * together with the user whose closet holds them. Paging goes by flow ID: the cursor is the last
 * ID of the previous page, and the query returns what lies beyond it. The page is cut in memory,
 * so the full remainder is known and tells whether another page follows.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Dapper;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Graph;

internal static class NftSearch
{
    private const int UsualSize = 25;

    /// <summary>
    /// The cursor is kept as a raw node because it may arrive as a number or as text.
    /// </summary>
    private sealed record Pagination(JsonNode? Cursor, long? Limit);
    private sealed record Base(Pagination? Pagination);
    private sealed record Filters(long[]? ByFlowID);
    private sealed record Input(Base? Base, Filters? Filters);

    private sealed class Nft
    {
        public long FlowId { get; init; }
        public long EditionFlowId { get; init; }
        public long SerialNumber { get; init; }
        public string Name { get; init; } = "";
        public string? Description { get; init; }
        public string? CreatorName { get; init; }
        public string? ImageUrl { get; init; }
        /// <summary>
        /// Null, like the name, when no closet holds the item.
        /// </summary>
        public string? OwnerId { get; init; }
        public string? OwnerName { get; init; }
    }

    /// <summary>Numbers and flags are always there: one null would make the whole answer unreadable.</summary>
    public static object Find(Call call, JsonObject input)
    {
        var search = input.Deserialize<Input>(Json.Reading)!;
        // A missing filter and an empty one mean the same: no restriction.
        var wanted = search.Filters?.ByFlowID ?? [];
        // ToString gives the digits for both forms; a missing or unreadable cursor becomes 0,
        // which starts at the lowest positive ID.
        var after = long.TryParse(search.Base?.Pagination?.Cursor?.ToString(), out var cursor) ? cursor : 0;
        // The wanted IDs travel as one JSON parameter that json_each unpacks. Closets keep the ID
        // as text, hence the cast. Grouping leaves one row for an item that several closet rows
        // match.
        var found = call.Db.Query<Nft>(
            """
            select n.*, u.userId as ownerId, u.name as ownerName
            from nfts n left join closet_nfts c on c.nftId = cast(flowId as text) left join users u using (userId)
            where flowId > @after and (@all or flowId in (select value from json_each(@wanted))) group by flowId order by flowId
            """, new { after, all = wanted.Length == 0, wanted = Json.Write(wanted) }).ToList();
        // Clamped before the cast, so a huge limit can't overflow and a limit of 0 still gives one
        // item. With 30 found and no limit, 25 are sent and the right cursor is the 25th ID; the
        // next call finds 5 and sends no right cursor. Count is what remains after the cursor, not
        // the size of the page.
        var page = found.Take((int)Math.Clamp(search.Base?.Pagination?.Limit ?? UsualSize, 1, 100)).ToList();
        return new
        {
            found.Count,
            Pagination = new
            {
                LeftCursor = page.FirstOrDefault()?.FlowId.ToString(),
                RightCursor = page.Count < found.Count ? page[^1].FlowId.ToString() : null,
            },
            Nfts = page.Select(nft => new
            {
                Id = nft.FlowId.ToString(),
                FlowID = nft.FlowId,
                EditionFlowID = nft.EditionFlowId,
                nft.SerialNumber,
                OwnerAddress = nft.OwnerId,
                Price = 0,
                Owner = new { PrefUsername = nft.OwnerName },
                Edition = new
                {
                    Id = nft.EditionFlowId.ToString(),
                    nft.Name,
                    FlowID = nft.EditionFlowId,
                    CollectionFlowID = 1,
                    Retired = false,
                    Creator = new { pref_username = nft.CreatorName },
                    Metadata = new { nft.Description, Images = new[] { new { Type = "EDITION_IMAGE_TYPE_CONTAINER", Url = nft.ImageUrl } } },
                },
            }),
        };
    }
}
