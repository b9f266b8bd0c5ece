using Newtonsoft.Json.Converters;

namespace Moxaris.Services.Client;

/// <summary>Writes and reads dates without a time.</summary>
public class SwaggerDateConverter : IsoDateTimeConverter
{
    public SwaggerDateConverter() => DateTimeFormat = "yyyy-MM-dd";
}
