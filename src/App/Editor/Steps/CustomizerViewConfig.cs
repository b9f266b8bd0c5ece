using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>How the editor's view shows a node.</summary>
public sealed class CustomizerViewConfig
{
    /// <summary>Text and icon of the button that leads here.</summary>
    public string navBarButtonName = "";
    public Sprite? icon;

    /// <summary>Takes the place of the bar's own kind of button.</summary>
    public NavBarNodeButton? customNodeTemplate;

    /// <summary>Offers to create an item beside the buttons.</summary>
    public bool showNavBarCreateNewItemCta;
    public CustomizerViewFlags customizerViewFlags = CustomizerViewFlags.NavBar | CustomizerViewFlags.ActionBar;

    /// <summary>Counts while <see cref="CustomizerViewFlags.CustomizationEditor"/> is shown.</summary>
    public float customizationEditorHeight = 112;
    public bool hasCustomBackgroundColor;
    public Color backgroundColor = Color.Black;
    public ActionBarFlags actionBarFlags = ActionBarFlags.Undo | ActionBarFlags.Redo | ActionBarFlags.Save | ActionBarFlags.Exit
        | ActionBarFlags.Share | ActionBarFlags.Create;

    public bool HasCustomizationEditor => customizerViewFlags.HasFlagFast(CustomizerViewFlags.CustomizationEditor);

    public bool HasActionBarFlags => customizerViewFlags.HasFlagFast(CustomizerViewFlags.ActionBar);
}

/// <summary>The parts of the editor's view that a node can have.</summary>
[Flags]
public enum CustomizerViewFlags { None = 0, NavBar = 1, ActionBar = 2, Breadcrumbs = 4, CustomizationEditor = 8 }

public static class CustomizerViewFlagsExtensions
{
    public static bool HasFlagFast(this CustomizerViewFlags value, CustomizerViewFlags flag) => (value & flag) != 0;
}

/// <summary>Where in the editor's view steps put views of their own.</summary>
public enum CustomizerViewLayer { CustomizationEditor = 0, PopupsAndOverlays = 1, CustomizationEditorFullScreen = 2, DrawerTopRight = 3, DrawerTopLeft = 4 }

/// <summary>The buttons of the action bar.</summary>
[Flags]
public enum ActionBarFlags { None = 0, Undo = 1, Redo = 2, ResetAll = 4, Save = 8, Exit = 16, Submit = 32, Share = 64, Create = 128 }
