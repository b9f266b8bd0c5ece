/*
 * Declares the request for a user's activity and turns the mixed items of its answer into typed
 * objects. Each item is loaded whole, its type is looked up, and the same JSON is then converted
 * with the serializer that was handed in. A missing type ends the reading with an exception, while
 * an unknown one costs only that item, which becomes null.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Services.Api;

/// <summary>What happened around a user, as items of several kinds.</summary>
public partial interface IUserV2Api : IApiAccessor
{
    [Operation("GET /v2/user/{userId}/activity?startTime&endTime&limit", Credentials.WithoutKey)]
    ActivityResponseV2? GetUserActivtyV2(string? userId, decimal? startTime, decimal? endTime, decimal? limit);
}

/// <inheritdoc cref="IUserV2Api"/>
public partial class UserV2Api(Configuration? configuration = null) : RestApi(configuration), IUserV2Api
{
    /// <summary>Reads each item as the class that its type names.</summary>
    public class ActivityConverter : JsonConverter<AnyOfActivityResponseV2ActivityItems?>
    {
        /// <summary>
        /// Json.NET therefore writes items in its default way and doesn't call WriteJson, which
        /// would throw.
        /// </summary>
        public override bool CanWrite => false;

        public override AnyOfActivityResponseV2ActivityItems? ReadJson(
            JsonReader reader, Type objectType, AnyOfActivityResponseV2ActivityItems? existing, bool hasExisting, JsonSerializer serializer)
        {
            // Texts that look like dates stay texts, and numbers keep their digits.
            (reader.DateParseHandling, reader.FloatParseHandling) = (DateParseHandling.None, FloatParseHandling.Decimal);
            var item = JObject.Load(reader);
            // An absent property throws, but an explicit JSON null is a JValue and goes on as a
            // null text. A number passes too: 5 becomes "5".
            var type = item["type"] switch
            {
                null => throw new JsonSerializationException("An activity item has no type."),
                JValue value => (string?)value,
                _ => throw new JsonSerializationException("An activity item's type is no text."),
            };
            switch (type)
            {
                case "TAG": return item.ToObject<FeedTagActivityResponse>(serializer);
                case "LEADERBOARD": return item.ToObject<LeaderboardActivity>(serializer);
                case "FOLLOW": return item.ToObject<FollowActivityResponseV2>(serializer);
                case "REWARD": return item.ToObject<RewardActivity>(serializer);
                case "THRIFTING": return item.ToObject<ThriftActivity>(serializer);
                case "THRIFTINGFEED": return item.ToObject<FeedThriftActivity>(serializer);
                // A null type ends here as well, and so does "tag", since case counts. Whoever
                // goes through the items must expect null among them.
                default:
                    ApiLog.Warning($"Invalid Activity Type: {type}");
                    return null;
            }
        }

        public override void WriteJson(JsonWriter writer, AnyOfActivityResponseV2ActivityItems? value, JsonSerializer serializer) =>
            throw new NotImplementedException();
    }
}
