namespace Moxaris.Customization.Designer;

/// <summary>Has the colours to choose from, and puts them on the cloth.</summary>
public interface IColorPickerController
{
    IReadOnlyList<Color> Colors { get; }

    /// <returns>Whether it is on the cloth.</returns>
    Task<bool> OnColorSelectedAsync(Color color);

    /// <summary>The user wants one that isn't among them.</summary>
    void OnCustomColorSelected();
}
