using Moxaris.Apps;
using Newtonsoft.Json;

namespace Moxaris.Developer;

/// <summary>
/// A page of settings as a plain class: each field and method that shall be on the page carries an attribute that says
/// what kind of row it gets, see <see cref="MenuAttributeBase"/>.
/// </summary>
public abstract class MenuBase
{
    /// <summary>The app begins anew once everybody has heard of the next change.</summary>
    [JsonIgnore] public bool RequiresRestart;

    /// <summary>Says which member of which menu changed.</summary>
    public event Action<MenuBase, string>? StateChanged;

    public void NotifyStateChanged(string elementName)
    {
        StateChanged?.Invoke(this, elementName);
        if (RequiresRestart) MoxarisAppManager.ReloadApp();
    }
}

/// <summary>A menu on a page of its own, which its parent leads to.</summary>
public abstract class Submenu : MenuBase
{
    [JsonIgnore] public MenuBase? Parent;
}

/// <summary>What a button stands for can't be done. The message says why, in a sentence for whoever pressed it.</summary>
public sealed class MenuException(string message) : Exception(message);
