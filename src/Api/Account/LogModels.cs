using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Log(string? logId = null, string? userId = null, string? name = null, string? value = null) : ApiModel<Log>
{
    public string? LogId { get; set; } = logId;
    public string? UserId { get; set; } = userId;
    public string? Name { get; set; } = name;
    public string? Value { get; set; } = value;
}

/// <summary>A bare array of entries. Two of them are equal only when they are the same list.</summary>
public class LogList : List<Log>
{
    public override string ToString() => ApiModel.Enclose(nameof(LogList), base.ToString()!);

    public string ToJson() => ApiModel.ToJson(this);
}
