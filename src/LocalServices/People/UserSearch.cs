/*
 * Answers a public search route with up to MostHits users, best match first. The query text is
 * turned into a key, compared in SQL with the keys of chosen and own names, and the rows are
 * wrapped in the nested answer of a search engine.
 */
using Dapper;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.People;

/// <summary>Finds users by a part of the name that they chose, or of their own.</summary>
internal static class UserSearch
{
    private const int MostHits = 25;

    public static Service Service()
    {
        var service = new Service();
        service.Get("/search", Needs.Nothing, call =>
        {
            // A query that leaves no key gets an empty result without asking the database.
            var key = Users.Key(call.Query("query") ?? "");
            // Each user can match by two names, and grouping keeps the better score. Users without
            // a chosen name aren't found by their own name either. For the key "ann", "ann" scores
            // 3 + 3/3 = 4, "anna" 2 + 3/4 = 2.75 and "joann" 1 + 3/5 = 1.6, so an exact match
            // beats any prefix, and a prefix any match further inside. The tuple is filled by
            // position, so the selected columns must keep this order.
            var found = key == "" ? [] : call.Db.Query<(string UserId, string Name, string OwnName, bool IsCreator, double Score)>(
                """
                with names as (
                  select userId, nameKey as key from users
                  union all select userId, nameKey(coalesce(firstName, '') || ' ' || coalesce(lastName, '')) from users where nameKey is not null)
                select userId, name, trim(coalesce(firstName, '') || ' ' || coalesce(lastName, '')), exists (select 1 from posts where creatorId = userId),
                  max(iif(key = @key, 3.0, iif(instr(key, @key) = 1, 2.0, 1.0)) + 1.0 * length(@key) / length(key)) as score
                from names join users using (userId) where instr(key, @key) > 0
                group by userId order by score desc, nameKey limit @MostHits
                """, new { key, MostHits }).ToList();
            // Took and the shard counts are constants. Total counts the rows after the limit, and
            // max_score relies on the best row being first.
            return new
            {
                Creators = new
                {
                    Took = 1,
                    timed_out = false,
                    _shards = new { Total = 1, Successful = 1, Skipped = 0, Failed = 0 },
                    Hits = new
                    {
                        Total = new { Value = found.Count, Relation = "eq" },
                        max_score = found.Count == 0 ? (double?)null : found[0].Score,
                        Hits = found.Select(user => new
                        {
                            _index = "creators",
                            _type = "_doc",
                            _id = user.UserId,
                            _score = user.Score,
                            _source = new
                            {
                                Doc = new
                                {
                                    user_id = user.UserId,
                                    user_sub = user.UserId,
                                    user_pref_username = user.Name,
                                    full_name = user.OwnName,
                                    is_creator = user.IsCreator ? 1 : 0,
                                },
                            },
                        }),
                    },
                    Status = 200,
                },
            };
        });
        return service;
    }
}
