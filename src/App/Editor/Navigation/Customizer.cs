namespace Moxaris.Customization.Framework;

/// <summary>The editor: it walks a graph of steps and shows them in its view.</summary>
public sealed class Customizer : Component
{
    [Authored] public CustomizerViewBase _view = null!;

    public CustomizerViewBase View => _view;
}
