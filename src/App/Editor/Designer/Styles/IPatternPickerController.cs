namespace Moxaris.Customization.Designer;

/// <summary>Does what people ask for in the row of patterns.</summary>
public interface IPatternPickerController
{
    /// <summary>Whether patterns can be adjusted here.</summary>
    bool HasPatternEditor { get; }

    /// <param name="patternId">Null for none.</param>
    /// <returns>Whether it is on the cloth.</returns>
    Task<bool> OnPatternSelectedAsync(string? patternId);

    void OnPatternEditRequested(string patternId);

    void OnCreatePatternRequested();
}
