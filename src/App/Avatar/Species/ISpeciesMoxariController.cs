namespace Moxaris.Components.Avatars;

/// <summary>One live avatar with all that can be changed of it. Disposing either disposes both.</summary>
public interface ISpeciesMoxariController : IDisposable
{
    IEditableMoxari Moxari { get; }

    /// <summary>Some feature changed; several times, when several did.</summary>
    event Action? Updated;

    /// <summary>Shows every pending change.</summary>
    Task RebuildMoxariAsync();

    string GetDefinition();

    /// <summary>What it changes shows after <see cref="RebuildMoxariAsync"/>. An unreadable text is logged and changes nothing.</summary>
    Task SetDefinitionAsync(string? definition);
}
