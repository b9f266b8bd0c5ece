namespace Moxaris.UI.Widgets;

/// <summary>
/// Asks something and gives the answer when the dialog is gone. Whatever takes it away without a choice answers
/// <see cref="ExitResult.Close"/>, so that nobody waits for ever.
/// </summary>
public class OkCancelPopupWidget : PopupWidget
{
    public enum ExitResult { Ok = 0, Cancel = 1, Close = 2 }

    [Authored] public OutlineButton? OkButton;
    [Authored] public MoxarisButton? CancelButton;
    [Authored] public Button? CloseButton;

    /// <summary>Seconds that somebody who closes the window waits for what they made to be kept.</summary>
    private const float Patience = 5;

    private Button? backgroundBlockerButton;
    private Completion<ExitResult>? inputCompletionSource;
    private bool isChosen;

    [Authored] public Listeners OnOkButtonClicked { get; private set; } = new();

    [Authored] public Listeners OnCancelButtonClicked { get; private set; } = new();

    [Authored] public Listeners OnCloseButtonClicked { get; private set; } = new();

    /// <summary>Asked again before the answer, all who wait get the same one.</summary>
    public Task<ExitResult> ShowAndWaitInputAsync()
    {
        // Shown first: that ends a question which was answered and is on its way out.
        Show();
        return (inputCompletionSource ??= new()).AsTask();
    }

    /// <summary>For those who only want to know whether the answer is yes.</summary>
    public async Task<bool> AskAsync() => await ShowAndWaitInputAsync() == ExitResult.Ok;

    /// <summary>For those who end the program, which would lose what isn't kept by then.</summary>
    public async Task<bool> AskUnlessKeptAsync(Task<bool> keeping)
    {
        if (await keeping.EndsWithin(Patience)) return IsKept() || await AskAsync();
        var asking = AskAsync();
        // It may be kept before they answer.
        if (await Task.WhenAny(keeping, asking) == asking || !IsKept()) return await asking;
        Hide();
        return true;

        bool IsKept() => keeping is { IsCompletedSuccessfully: true, Result: true };
    }

    public void Cancel() => Choose(ExitResult.Cancel, OnCancelButtonClicked).Forget();

    public void Close() => Choose(ExitResult.Close, OnCloseButtonClicked).Forget();

    protected virtual void Ok() => Choose(ExitResult.Ok, OnOkButtonClicked).Forget();

    protected override void OnCreated() => backgroundBlockerButton = backgroundBlocker?.Node.Get<Button>();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OkButton?.onClick.Add(Ok);
        CancelButton?.onClick.Add(Cancel);
        CloseButton?.Clicked.Add(Close);
        backgroundBlockerButton?.Clicked.Add(Close);
    }

    protected override void OnDisabled()
    {
        OkButton?.onClick.Remove(Ok);
        CancelButton?.onClick.Remove(Cancel);
        CloseButton?.Clicked.Remove(Close);
        backgroundBlockerButton?.Clicked.Remove(Close);
        base.OnDisabled();
        if (!isChosen) Answer(ExitResult.Close);
    }

    protected override void OnShown() => OkButton?.SetButtonEnabled(true);

    protected override void OnHidden()
    {
        base.OnHidden();
        if (!isChosen) Answer(ExitResult.Close);
    }

    // The first choice counts: a second press while the dialog goes away must not do its work twice.
    private async Task Choose(ExitResult result, Listeners chosen)
    {
        if (isChosen) return;
        isChosen = true;
        await HideAsync();
        isChosen = false;
        var asked = inputCompletionSource;
        inputCompletionSource = null;
        try
        {
            chosen.Invoke();
        }
        finally
        {
            asked?.TrySetResult(result);
        }
    }

    private void Answer(ExitResult result)
    {
        var asked = inputCompletionSource;
        inputCompletionSource = null;
        asked?.TrySetResult(result);
    }
}

/// <summary>A dialog that hides itself before it tells what was pressed.</summary>
public abstract class ChoicePopupWidget : PopupWidget
{
    private readonly List<Action> detach = [];

    /// <summary>What was pressed, until the dialog has hidden and tells it.</summary>
    public Listeners? Chosen { get; private set; }

    /// <summary>Which button tells what; those that the template leaves out are skipped.</summary>
    protected abstract IEnumerable<(Button? Button, Listeners Chosen)> Choices { get; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var (button, chosen) in Choices)
        {
            if (button == null) continue;
            void Press() => Choose(chosen);
            button.Clicked.Add(Press);
            detach.Add(() => button.Clicked.Remove(Press));
        }
    }

    protected override void OnDisabled()
    {
        detach.ForEach(remove => remove());
        detach.Clear();
        base.OnDisabled();
    }

    protected void Choose(Listeners chosen)
    {
        if (Chosen == null) HideAndTell(chosen).Forget();
    }

    /// <summary>Everybody has been told.</summary>
    protected virtual void OnChosen(Listeners chosen) { }

    private async Task HideAndTell(Listeners chosen)
    {
        Chosen = chosen;
        await HideAsync();
        Chosen = null;
        chosen.Invoke();
        OnChosen(chosen);
    }
}

/// <summary>The lighter question: two buttons, and an event for each.</summary>
public sealed class OkCancelOutlinePopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton OkButton = null!;
    [Authored] public OutlineButton? CancelButton;

    [Authored] public Listeners OnOkButtonClicked { get; private set; } = new();

    [Authored] public Listeners OnCancelButtonClicked { get; private set; } = new();

    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(OkButton, OnOkButtonClicked), (CancelButton, OnCancelButtonClicked)];
}
