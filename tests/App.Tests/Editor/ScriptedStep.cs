using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.App.Tests.Editor;

/// <summary>A step that sees to it that each of its visits goes in order.</summary>
internal class ScriptedStep : CustomizationControllerBase
{
    private string state = "";

    /// <summary>All that happened, a letter each: Initialised, started, stopped (<c>t</c>), disposed.</summary>
    public string Visits { get; private set; } = "";

    /// <summary>What it does before it lets anybody in.</summary>
    public Func<Task<bool>> Accept { get; set; } = () => Task.FromResult(true);

    public Action? Started { get; set; }

    /// <summary>Its answer to saving, creating, leaving and submitting. Without one it has no such action.</summary>
    public Func<Task<bool>>? Answer { get; set; }

    public Func<IReadOnlyList<NavBarNodeButtonData>?> Options { get; set; } = () => null;

    public int Asked { get; private set; }

    public bool IsOver => state.Length == 0;

    public Customizer? Customizer { get; private set; }

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        Go("", "i");
        Customizer = customizer;
        var accepted = false;
        try
        {
            accepted = await Accept();
        }
        finally
        {
            Go("i", accepted ? "a" : "");
        }
        return accepted;
    }

    public override void StartCustomization()
    {
        Go("a", "s");
        Started?.Invoke();
    }

    public override void StopCustomization() => Go("s", "t");

    public override void Dispose()
    {
        // Given up before it was shown, it is disposed right away.
        if (state == "a") state = "t";
        Go("t", "");
        Visits += "d";
    }

    public override IReadOnlyList<NavBarNodeButtonData>? GetCustomNavBarOptions() => Options();

    public override bool HasSaveAction() => Answer != null;

    public override bool HasCreateAction() => Answer != null;

    public override bool HasDiscardAction() => Answer != null;

    public override Task<bool> OnSaveAsync() => Ask();

    public override Task<bool> OnCreateAsync() => Ask();

    public override Task<bool> OnDiscardAsync() => Ask();

    public override Task<bool> OnSubmit() => Ask();

    private Task<bool> Ask()
    {
        Asked++;
        return Answer?.Invoke() ?? Task.FromResult(true);
    }

    private void Go(string from, string to)
    {
        Assert.Equal(from, state);
        state = to;
        Visits += to;
    }
}
