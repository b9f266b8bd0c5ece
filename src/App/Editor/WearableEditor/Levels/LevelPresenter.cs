using Moxaris.CustomWearables.Utils;

namespace Moxaris.CustomWearables.Presenter;

/// <summary>What the levels of a design have in common: each begins with a model as often as it is told to, and listens to one view at a time.</summary>
public abstract class LevelPresenter<TModel, TTemplate, TView> : IWearableModelEditorPresenter<TModel, TTemplate, TView>
    where TModel : class, ICopyable<TModel> where TTemplate : class where TView : class
{
    public event Action? Edited;

    /// <summary>This level's own. Null before the first one.</summary>
    protected abstract TModel? Model { get; }

    protected TTemplate? Template { get; private set; }

    /// <summary>Null before the first one, and after the end.</summary>
    protected TView? View { get; private set; }

    public void InitializeEditor(TTemplate? template, TView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(TModel? model, TTemplate? template, TView? view)
    {
        if (template == null || view == null)
        {
            CrashReporter.LogError($"[{GetType().Name}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        Template = template;
        if (!TakeOver(model, template)) return;
        LetGoOfView();
        View = view;
        Subscribe(view);
        UpdateView();
    }

    public virtual void Import(TModel? model)
    {
        if (Model is { } own) model?.DeepCopy(own);
        UpdateView();
        TellEdited();
    }

    public TModel? Export() => Model?.DeepCopy();

    public void Export(ref TModel? destination)
    {
        if (Model is { } own) own.DeepCopy(ref destination);
    }

    public virtual void Dispose() => LetGoOfView();

    /// <summary>Makes this level's model of the given one, or a new one, so that it fits the template.</summary>
    /// <returns>False when nothing can be edited there.</returns>
    protected abstract bool TakeOver(TModel? model, TTemplate template);

    protected abstract void Subscribe(TView view);

    protected abstract void Unsubscribe(TView view);

    /// <summary>Shows the whole model, if there is a view.</summary>
    protected abstract void UpdateView();

    protected void TellEdited() => Edited?.Invoke();

    private void LetGoOfView()
    {
        if (View != null) Unsubscribe(View);
        View = null;
    }
}
