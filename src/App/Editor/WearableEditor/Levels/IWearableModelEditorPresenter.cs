using Moxaris.CustomWearables.Utils;

namespace Moxaris.CustomWearables.Presenter;

/// <summary>
/// One level of a design: it edits a model of its own below that of its parent. Models come in and go out as copies. After
/// each change the parent takes the result over with <see cref="Export(ref TModel?)"/>, which keeps the parent's objects,
/// so a change travels up to the root level by level. Disposed, a level no longer listens to anybody.
/// </summary>
public interface IWearableModelEditorPresenter<TModel, in TTemplate, in TView> : IDisposable where TModel : class, ICopyable<TModel>
{
    event Action? Edited;

    /// <summary>Begins with a new model.</summary>
    void InitializeEditor(TTemplate? template, TView? view);

    /// <summary>Begins with a copy of the model. May be called again for another model, or in another view.</summary>
    void InitializeEditor(TModel? model, TTemplate? template, TView? view);

    /// <summary>Makes the edited model like this one.</summary>
    void Import(TModel? model);

    TModel? Export();

    /// <summary>Fills what is there, or makes a copy.</summary>
    void Export(ref TModel? destination);
}

/// <summary>What the editor shows.</summary>
public enum UgcwEditorState
{
    /// <summary>The pieces of the garment, and their shapes.</summary>
    EditingSplit = 0,

    /// <summary>The regions of one piece.</summary>
    EditingStyle = 1,

    /// <summary>The regions of a garment that has only one piece.</summary>
    EditingBasicStyle = 2,

    /// <summary>The styles that the user kept.</summary>
    StyleLibrary = 3,

    /// <summary>Nothing but the garment.</summary>
    VisualizingWearable = 4,

    EditingPattern = 5,

    /// <summary>A pattern that the user brought.</summary>
    CustomPattern = 6,
}
