/*
 * Plays the way to a new garment that starts at the closet's root, on the stage, avatar and
 * services that DesignerScene sets up, by overriding BeginAsync, which there opens a ready garment
 * at its edit step.
 */
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Gallery;

/// <summary>Something new for the closet: first the gallery, then the steps, and at the end the question whether to keep it.</summary>
public sealed class DesignInClosetScene : DesignerScene
{
    public override string Steps => """
        tap Design
        see shirt-0001_template
        step 1
        fingers
        tap shirt-0001_template
        step 1
        tap Accept
        see Area 1
        step 1
        tap Create
        see Question
        step 0.5
        fingers
        tap Panel/Cancel
        step 0.5
        tap Exit
        see Design
        """;

    protected override Task BeginAsync(Customizer editor, UnifiedMoxariController avatar)
    {
        // OfferDesigning has run before this, so Make finds the designing services. Both
        // registrations come before the graph starts, so that its controllers can ask for them.
        ServiceManager.RegisterSelf<IAssetUiDataProvider<UgcTemplateOutfitAssetUiData>>(ServiceManager.Make<UgcTemplateOutfitAssetUiDataProvider>());
        ServiceManager.RegisterSelf<IWearableService>(new LocalWearableService(new MoxarisLocalS3Service()));
        return editor.StartCustomization(Graph("Closet", null, WearableDesigner.MakeNode(New<MyClosetUgcRootCustomizationController>())));
    }
}
