using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed opens the designer from her shirts. Nothing that she designs is lost or doubled.</summary>
public sealed class DesignerVisitTests : SignedInTest
{
    private readonly EditorOnScreen editor;
    private readonly UnifiedMoxariController avatar;
    private readonly string[] outfit, closet;

    public DesignerVisitTests() : base(ContentTree.Folder, "full")
    {
        ServiceManager.Dispose();
        AvatarResources.Register();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, disableAutoResolve: true));
        Run(SignIn("+12025550100"));
        avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(Run(ServiceManager.Get<IAvatarService>()!.GetAvatarDefinitionAsync())!.SerializeDefinition()))!;
        CustomizationContext.SetCustomizableAvatar(avatar, null);
        editor = new();
        (outfit, closet) = (Outfit(), Closet());
        Open();
    }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private FilteredGallery? Gallery => editor.Customizer.Node.GetBelow<FilteredGallery>(includeInactive: true);

    [Fact]
    public void What_is_saved_is_worn_lies_in_the_closet_once_and_can_be_taken_off_again()
    {
        Begin("shirt-0001");
        Assert.Equal("Areas", editor.Place);
        Recolor();
        editor.Press(bar => bar._createButton);
        
        Until(() => editor.Place == "Shirts");
        var made = Assert.Single(Closet().Except(closet));
        Assert.Contains(made, Outfit());
        editor.Press(bar => bar._undoButton);
        Until(() => Outfit().SequenceEqual(outfit));
        editor.Press(bar => bar._redoButton);
        Until(() => Outfit().Contains(made));
        Assert.Equal([], Problems);
    }

    private static string[] Closet() => [.. Run(ServiceManager.Get<IWearableService>()!.GetAllOwnedWearableIds()).Order()];

    private string[] Outfit() => [.. avatar.Outfit!.EquippedAssetIds.Order()];

    private void Open()
    {
        Run(editor.Customizer.StartCustomization(LookEditor.MakeAvatarGraph()));
        Step(10);
        Run(editor.Customizer.GoToNodeAsync(editor.Customizer.CurrentNode!.Children[0], isGoingBack: false));
        Run(editor.Customizer.GoToNodeAsync(editor.Customizer.CurrentNode!.Children.First(page => page.Config!.BreadcrumbName == "Shirts"), isGoingBack: false));
        Step(30);
    }

    private void Begin(string template)
    {
        Until(() => Press("CreateNew"));
        Pick(template);
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => editor.Customizer.CurrentNode?.Config?.BreadcrumbName != "Shirts");
        Step(30);
    }

    private bool Press(string name)
    {
        var button = editor.Customizer.View.PrimaryItemPicker.Node.GetAllBelow<MoxarisButton>().FirstOrDefault(shown => shown.Node.Name == name);
        button?.onClick.Invoke();
        return button != null;
    }

    private void Pick(string template)
    {
        ItemPickerCellView? cell = null;
        Until(() => (cell = Gallery?.Node.GetAllBelow<UgcTemplateItemPickerCellView>().FirstOrDefault(shown => shown._initializedView.IsActive && shown.Node.Name.StartsWith(template, StringComparison.Ordinal))) != null);
        cell!._button.onClick.Invoke();
    }

    private void Accept()
    {
        if (Gallery!.AcceptButton.Interactable) Gallery.AcceptButton.onClick.Invoke();
    }

    private static void Recolor()
    {
        Design.GetCurrentStyle()!.Color = new(Random.Shared.NextSingle(), 0.2f, 0.4f);
        Design.GetCurrentSplit()!.UseDefaultColors = false;
        Design.NotifyWearableUpdate();
        Step(5);
    }
}
