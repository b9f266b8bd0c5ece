/*
 * Sets up the app with her avatar and an open designer, and gives the tests the moves they share.
 * The constructor makes the avatar current, notes outfit and closet, and opens the page of shirts.
 * From there Begin picks a template in the gallery and accepts it, after which Design, read from
 * the shared context, is the garment being edited. Dispose stops the customization before the app
 * is taken down.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed opens the designer from her shirts.</summary>
public abstract class DesignerTest : WholeAppTest
{
    /// <summary>
    /// The first level of the graph that Open started last. GoTo searches it, so Open has to come
    /// first.
    /// </summary>
    private List<INavigationNode> places = [];

    protected DesignerTest()
    {
        Avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(Run(ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync())!.SerializeDefinition()))!;
        CustomizationContext.SetCustomizableAvatar(Avatar, null);
        Editor = new();
        (FirstOutfit, FirstCloset) = (Outfit(), Closet());
        // Comes last: the avatar must be set, and the first outfit and closet noted, before the
        // designer can change them.
        Open();
    }

    protected static int Rounds { get; } = Setting.Read("ROUNDS", 30);

    protected static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private protected EditorOnScreen Editor { get; }

    protected UnifiedMoxariController Avatar { get; }

    /// <summary>What she wears before she designs anything, and what she owns.</summary>
    protected string[] FirstOutfit { get; }

    protected string[] FirstCloset { get; }

    protected FilteredGallery? Gallery => Editor.Customizer.Node.GetBelow<FilteredGallery>(includeInactive: true);

    // What an open editor holds would be found in the middle of another test.
    public override void Dispose()
    {
        Run(Editor.Customizer.StopCustomization());
        base.Dispose();
    }

    /// <summary>
    /// Sorted, as Outfit is, so that two readings can be compared item by item.
    /// </summary>
    protected static string[] Closet() => [.. Run(ServiceManager.Need<IWearableService>().GetAllOwnedWearableIds()).Order()];

    protected string[] Outfit() => [.. Avatar.Outfit!.EquippedAssetIds.Order()];

    protected void Open()
    {
        Run(Editor.Customizer.StartCustomization(LookEditor.MakeAvatarGraph()));
        Step(10);
        places = Editor.Customizer.CurrentNode!.Children;
        GoTo("Outfit", "Shirts");
        Step(30);
    }

    protected void GoTo(string place, string page)
    {
        var way = places.First(node => node.Config!.BreadcrumbName == place);
        Run(Editor.Customizer.GoToNodeAsync(way, isGoingBack: false));
        Run(Editor.Customizer.GoToNodeAsync(way.Children.First(node => node.Config!.BreadcrumbName == page), isGoingBack: false));
    }

    /// <summary>
    /// Has to start on the page of shirts. A shirt leads on to its areas, a jacket to the dice.
    /// </summary>
    protected void Begin(string template)
    {
        Until(() => Press("CreateNew"));
        Pick(template);
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => Editor.Customizer.CurrentNode?.Config?.BreadcrumbName != "Shirts");
        Step(30);
    }

    /// <summary>
    /// Returns false while the button is missing, so it can be polled with Until; the poll ends
    /// with the one press that found it.
    /// </summary>
    protected bool Press(string name)
    {
        var button = Editor.Customizer.View.PrimaryItemPicker.Node.GetAllBelow<MoxarisButton>().FirstOrDefault(shown => shown.Node.Name == name);
        button?.onClick.Invoke();
        return button != null;
    }

    /// <summary>
    /// Chooses the first loaded cell whose name begins with the template. The chip All comes first,
    /// as another filter could hide it.
    /// </summary>
    protected void Pick(string template)
    {
        ItemPickerCellView? cell = null;
        Until(() => Gallery != null);
        Gallery!.Node.GetAllBelow<Chip>().First(chip => chip.Label == "All").Get<Button>()!.Clicked.Invoke();
        Until(() => (cell = Gallery?.Node.GetAllBelow<UgcTemplateItemPickerCellView>()
            .FirstOrDefault(shown => shown._initializedView.IsActive && shown.Node.Name.StartsWith(template, StringComparison.Ordinal))) != null);
        cell!._button.onClick.Invoke();
    }

    /// <summary>
    /// Does nothing while the button is locked. Whoever needs the garment waits for the button
    /// before.
    /// </summary>
    protected void Accept()
    {
        if (Gallery!.AcceptButton.Interactable) Gallery.AcceptButton.onClick.Invoke();
    }

    protected static void Recolor()
    {
        Design.GetCurrentStyle()!.Color = Color.FromRgb(Random.Shared.Next(1 << 24));
        Design.GetCurrentSplit()!.UseDefaultColors = false;
        // The style was set directly and not by a command, so the change has to be announced.
        Design.NotifyWearableUpdate();
        Step(5);
    }

    /// <summary>
    /// Also true when there is no widget at all, so right after a press it may return before the
    /// save has begun.
    /// </summary>
    protected void UntilSaved() => Until(() => Editor.Customizer.Node.GetBelow<SaveRestoreWidget>()?.Node.IsActiveInHierarchy != true);
}
