/*
 * Opens the garment editor on a new wearable made from one template and shows the garment on a
 * stage beside it. Build sets up input, gestures, camera and place, then hands ShowAsync to
 * Loading. That gets the services, validates and renders the wearable, and joins the presenter,
 * which edits it, with the staged garment, which follows the presenter. Both live as long as the
 * place.
 */
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.DI;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Gestures;

namespace Moxaris.Gallery;

/// <summary>The whole editor of one garment, with a jacket that comes in pieces. What one keeps stays on this device.</summary>
public sealed class WearableEditorScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Style
        tap Panel/Style
        tap Tabs/Pattern
        tap Graphic
        fingers
        keys
        tap Tabs/Surface
        fingers
        tap Neighbours/Next
        tap Tabs/Color
        drag 250,686 60,686 0.3
        fingers
        tap Bar/Save
        see Pieces
        fingers
        keys
        tap Editor/Look
        step 1
        tap Editor/Look
        """;

    /// <summary>Of the scene that is open.</summary>
    public IUgcwEditorPresenter? Editor { get; private set; }

    /// <summary>
    /// Null, like Editor, until ShowAsync has come that far, so whoever reads them should wait for
    /// Loading.
    /// </summary>
    public StagedWearable? Garment { get; private set; }

    public override void Build(Canvas canvas)
    {
        new Node("Input").Add<InputProvider>();
        // Registered before ShowAsync has the garment made through the same ServiceManager.
        ServiceManager.RegisterSelf(new Node("Gestures").Add<GestureTracker>());
        LookStage.Make(StyleSheet.Light.Raised);
        var camera = canvas.Node.Add<CameraViewportController>();
        var place = StagedWearable.MakePlace();
        Loading = ShowAsync("jacket-0001");

        async Task ShowAsync(string templateId)
        {
            await BuiltContent.OpenItemsAsync();
            // Comes before the services are asked for by Need, and after the content is open.
            DesignerScene.OfferDesigning();
            var services = ServiceManager.Need<ICustomWearableService>();
            await services.StyleAssets.RefreshAsync();
            // The template is taken to exist; an unknown id is not handled here.
            var (template, validator) = ((await services.Templates.GetWearableTemplateAsync(templateId))!, services.Validator);
            var wearable = new Wearable { TemplateId = templateId };
            // The wearable holds nothing but its template id so far, so it is validated along with
            // its sub-models before it is rendered.
            validator.ValidateWearable(wearable, template, validateSubModels: true);
            Garment = ServiceManager.Make<StagedWearable>(camera, place, await services.Renderer.RenderWearableAsync(wearable));
            Editor = new UgcwEditorPresenter(validator, ServiceManager.Need<IDataRepository<Style>>());
            // Registered as soon as both objects exist, so they are also disposed of if a later
            // step fails. The editor goes first, as the garment follows it.
            place.Lifetime.Register(() =>
            {
                Editor.Dispose();
                Garment.Dispose();
            });
            // Before InitializeEditor, so that the garment is already following when the editor
            // takes up the wearable.
            Garment.Follow(Editor);
            Editor.InitializeEditor(wearable, template, new Area(canvas.Node, StyleSheet.Light).WearableEditor("Editor"));
            camera.Cut();
        }
    }
}
