/*
 * Checks the step that places a picture on a shirt, from the first press to the stored picture on
 * the cloth, with undo, leaving and turning in between. The constructor builds the avatar, the
 * services and an editor that is already in the step. The test class is itself the service that
 * stores and loads pictures, so a test decides when and how that ends. Print presses the button
 * and waits for the request, and Answer lets it succeed or fail. Design holds what is in the
 * wearable, Shown what the cloth shows.
 */
using System.Numerics;
using Moxaris.App.Tests.Avatar;
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Input;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI.Gestures;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody is in the step that puts pictures on a tee.</summary>
public sealed class PicturePlacementTests : ContentTest, IProjectedTextureService
{
    private readonly EditorOnScreen editor;
    private readonly NavigationNode step;
    /// <summary>
    /// By id, which is the number of pictures stored before: "0", then "1".
    /// </summary>
    private readonly Dictionary<string, Texture> stored = [];

    // Answers the next request to store a picture, once it is there.
    private Completion<bool>? answer;

    // Of stored pictures, if that takes a while.
    private Completion<bool>? loading;

    public PicturePlacementTests()
    {
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        var person = Make(definition);
        // Stands in front, turned by 180 degrees, so that it looks back at the person.
        new Node("Camera").Add<Camera>(camera => camera.IsMain = true).Node.SetPlacement(new(0, 1.2f, 4), Rotation.FromEuler(0, 180, 0));
        var data = new UgcTemplateDataService(assets);
        // The provider gets its pictures from this class, so loading one comes to
        // LoadProjectedTextureAsync below.
        var (templates, elements, store) = (new UgcTemplateLoader(assets, data), new UgcElementLoader(assets, data), new ProjectedTexturesProvider(this));
        var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), store);
        ServiceManager.RegisterSelf<IAssetsService>(assets);
        ServiceManager.RegisterSelf(store);
        ServiceManager.RegisterSelf(new MoxarisAppStateManager());
        new Node("Turn").Add<MoxariInteractionController>();
        ServiceManager.RegisterSelf<IAssetLoader<UgcTemplateAsset>>(templates);
        ServiceManager.RegisterSelf<IAssetLoader<UgcElementAsset>>(elements);
        // The first two arguments are null, so a test here must not reach anything that uses them.
        ServiceManager.RegisterSelf<ICustomWearableService>(new CustomWearableService(null!, null!, new WearableRenderer(elements, cloth), cloth, assets));
        CustomizationContext.SetCustomizableAvatar(person, null);
        Run(CustomizationContext.StartPreviewWearableRender(person, person.Outfit!));
        Design.Wearable = Run(new DefaultWearableCreator(templates).CreateAsync("shirt-0001"));
        // Later changes are drawn without anybody waiting for them, so tests have to wait until
        // Shown is right. The first drawing, on the next line, is waited for.
        Design.WearableUpdated += () => CustomizationContext.PreviewWearableRender?.ApplyWearableAsync(Design.Wearable).Forget();
        Run(CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(Design.Wearable));
        CustomizationContext.CurrentSelectedImagePlacementAssetId = "decal-0001-bloom";
        editor = new();
        step = Page("Picture", "sticker", New<UgcImagePlacementCustomizationController>(), 112);
        // Gives the step a place of its own on the way, so that leaving it leads back to Design.
        step.isStackable = true;
        Run(editor.Customizer.StartCustomization(Graph("Design", null, step)));
        Step(30);
        editor.Customizer.GoToNode(step, isGoingBack: false);
        // The step is ready only when a picture can be put on. Every test begins from here.
        Until(() => PutOn?.Interactable == true);
        Step(5);
    }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private static Texture? Shown => CustomizationContext.PreviewWearableRender!.ClothOf("shirt-0001_lock01")!.Material.GetTexture("_DecalAlbedoTransparency");

    /// <summary>
    /// A part without a list of pictures counts as having none.
    /// </summary>
    private static int Pictures => Design.GetCurrentSplit()!.ProjectedTextures?.Count ?? 0;

    private Button? PutOn => Find("PutOn");

    [Fact]
    public void A_picture_is_in_the_design_when_it_is_stored_and_can_be_undone_and_done_again()
    {
        Print();
        // The cloth already shows the picture while it is being stored, but the design doesn't
        // have it yet.
        Assert.Equal((0, true), (Pictures, Shown != null));
        Answer(true);
        // Waits for the stored texture, as the one that showed before was another.
        Until(() => Pictures == 1 && stored.ContainsValue(Shown!));
        Undo(bar => bar._undoButton);
        Assert.Equal((0, null), (Pictures, Shown));
        Undo(bar => bar._redoButton);
        Until(() => Pictures == 1 && stored.ContainsValue(Shown!));

        editor.Press(bar => bar._exitButton);
        Choose("Keep");
        // Keep closes the question only: the step stays open and the picture stays in the design.
        Assert.Equal(("Picture", 1), (editor.Place, Pictures));
        Step(30);
        editor.Press(bar => bar._exitButton);
        Choose("Discard");
        Until(() => editor.Place == "Design");
        // Discard also takes back what was already stored and put on.
        Assert.Equal((0, null), (Pictures, Shown));
        Assert.Empty(Problems);

        void Undo(Func<Moxaris.Customization.Framework.Actions.ActionBar, Button> button)
        {
            editor.Press(button);
            Step(5);
        }
    }

    [Fact]
    public void A_picture_that_is_not_stored_is_tried_again_or_goes()
    {
        Print();
        Answer(false);
        Choose("Ok");
        // Ok asks for storing once more, which makes a new request to answer.
        Until(() => answer != null);
        Answer(false);
        Choose("Cancel");
        Until(() => PutOn?.Interactable == true);
        Assert.Equal((0, null), (Pictures, Shown));
        // After giving up, the guide shows again, so the picture can still be placed.
        Assert.True(CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root.GetBelow<CylinderMeshGenerator>()!.IsVisible);
    }

    [Fact]
    public void Who_goes_on_takes_the_picture_along_and_who_is_called_away_leaves_the_design_as_it_was()
    {
        Print();
        editor.Press(bar => bar._submitButton);
        Step(30);
        // Going on waits for the picture: the step stays open until the answer is there.
        Assert.Equal("Picture", editor.Place);
        Answer(true);
        Until(() => editor.Place == "Design");
        Assert.Equal(1, Pictures);

        editor.Customizer.GoToNode(step, isGoingBack: false);
        Until(() => PutOn?.Interactable == true);
        Step(5);
        // A copy, since the design itself could change and would then be compared with itself.
        var before = Design.Wearable!.DeepCopy();
        Print();
        Run(editor.Customizer.StopCustomization());
        // This answer comes after the editor has stopped and must not put a second picture into
        // the design.
        Answer(true);
        Step(30);
        Assert.True(before.IsEquivalentTo(Design.Wearable));
        // The cloth goes back to the first picture, which is still in the design.
        Until(() => stored.ContainsValue(Shown!));
    }

    [Fact]
    public void What_was_done_before_the_step_is_undone_only_after_it()
    {
        editor.Press(bar => bar._exitButton);
        Until(() => editor.Place == "Design");
        // Something to undo from before the step, which the step has to hide while it is open.
        Run(editor.Customizer.DoAsync(new UgcEditingStyleCommand(Design, Color.Clear)));
        editor.Customizer.GoToNode(step, isGoingBack: false);
        Until(() => PutOn?.Interactable == true);
        Assert.False(editor.Customizer.HasUndo());

        Print();
        // A picture that is still being stored can't be undone yet, only once the answer is there.
        Assert.False(editor.Customizer.HasUndo());
        Answer(true);
        Until(editor.Customizer.HasUndo);
        editor.Press(bar => bar._submitButton);
        Until(() => editor.Place == "Design");
        editor.Press(bar => bar._undoButton);
        // The undo outside takes back the picture, and the earlier command is still there to undo.
        Assert.Equal((0, true), (Pictures, editor.Customizer.HasUndo()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_picture_that_shows_is_kept_whichever_button_ends_the_step(bool isPutOnFirst)
    {
        if (isPutOnFirst) Print();
        else editor.Press(bar => bar._submitButton);
        Until(() => answer != null);
        Answer(true);
        if (isPutOnFirst)
        {
            Until(() => PutOn?.Interactable == true);
            // The picture is on already, so this press ends the step and doesn't store it again.
            PutOn!.Clicked.Invoke();
        }
        Until(() => editor.Place == "Design");
        // One picture in the design and one request that was granted, so neither way stores it
        // twice.
        Assert.Equal((1, 1), (Pictures, stored.Count));
    }

    /// <summary>From the other side, one that isn't put on yet is offered there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_picture_is_still_where_it_was_led_or_put_on_when_its_wearer_is_turned_and_turned_back(bool isPutOn)
    {
        var (wearer, camera) = (CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root, Camera.Main!);
        var projector = wearer.GetBelow<ProjectorNavigation>()!;
        Turn(180);
        Assert.True(IsInView());
        Turn(0);
        if (isPutOn)
        {
            Print();
            Answer(true);
            Until(() => Pictures == 1);
        }
        else Drag(projector);
        // Noted while the wearer faces the front, to be compared after turning away and back.
        var place = projector.Guide.Node.Position;
        Turn(180);
        // Before it is put on, the guide comes round to the side that is seen. Once put on, it
        // stays on its side and is turned away with the wearer.
        Assert.Equal(!isPutOn, IsInView());
        Turn(0);
        Assert.Equal(place, projector.Guide.Node.Position);

        // Below zero the guide faces the camera, as the two then look against each other.
        bool IsInView() => Vector3.Dot(projector.Guide.Node.Forward, camera.Node.Forward) < 0;

        void Turn(float degrees)
        {
            wearer.Rotation = Rotation.FromEuler(0, degrees, 0);
            Step(3);
        }
    }

    [Fact]
    public void A_picture_that_is_put_on_while_its_wearer_still_turns_is_on_the_side_that_people_see()
    {
        var wearer = CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root;
        var projector = wearer.GetBelow<ProjectorNavigation>()!;
        Drag(projector);
        wearer.Rotation = Rotation.FromEuler(0, 180, 0);
        // No step runs between the turn and the press, so putting on has to take account of a turn
        // that the guide hasn't followed yet.
        Print();
        Assert.True(Vector3.Dot(projector.Guide.Node.Forward, Camera.Main!.Node.Forward) < 0);
    }

    [Fact]
    public void Whoever_moves_a_picture_that_is_on_the_cloth_sees_it_once()
    {
        Print();
        Answer(true);
        Until(() => Pictures == 1 && stored.ContainsValue(Shown!));
        Drag(CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root.GetBelow<ProjectorNavigation>()!);
        // A moved picture is shown by the guide again, so it has to leave the cloth or it would be
        // seen twice.
        Assert.Null(Shown);
        editor.Press(bar => bar._undoButton);
        Until(() => Shown != null);
        Assert.Contains(Shown, stored.Values);
    }

    [Fact]
    public void A_picture_that_is_not_put_on_yet_goes_back_to_where_it_was_before_each_move()
    {
        var projector = CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root.GetBelow<ProjectorNavigation>()!;
        // A stack, because undo goes backwards: the place before the last move is expected first.
        var places = new Stack<Vector3>();
        for (var i = 0; i < 2; i++)
        {
            places.Push(projector.Guide.Node.Position);
            Drag(projector);
            // Without a real move the undo below would prove nothing.
            Assert.NotEqual(places.Peek(), projector.Guide.Node.Position);
        }
        foreach (var place in places)
        {
            editor.Press(bar => bar._undoButton);
            Step(5);
            Assert.Equal(place, projector.Guide.Node.Position);
        }
    }

    [Fact]
    public void People_lean_as_usual_while_a_picture_is_put_on_so_that_it_is_straight_there_afterwards()
    {
        var body = CustomizationContext.CurrentCustomizableAvatar!.Moxari.Animator!;
        var movements = new AnimatorSwitcherComponents(new Node("Views").Add<AnimatedCameraState>()) { BodyAnimator = body };
        for (var manner = 0; manner < Manners.All.Length; manner++)
        {
            body.SetFloat(Manners.Parameter, manner);
            // They also sway a little.
            var degrees = Rotation.Angle(ChestIn(movements.DefaultAnimatorController), ChestIn(movements.ImagePlacementIdleAnimatorController));
            Assert.True(degrees < 4, $"{Manners.All[manner]}: {degrees} degrees");
        }

        Quaternion ChestIn(AnimatorController? controller)
        {
            body.Controller = controller;
            // Time for the new movement to take hold before the chest is read.
            Step(60);
            return body.GetBone(HumanBone.Chest)!.Rotation;
        }
    }

    /// <summary>Also on a slow network.</summary>
    [Theory]
    [InlineData("put on")]
    [InlineData("stored")]
    [InlineData("loaded")]
    public void Whoever_moves_a_picture_sees_it_once_also_before_it_is(string moment)
    {
        var projector = CustomizationContext.CurrentCustomizableAvatar!.Moxari.Root.GetBelow<ProjectorNavigation>()!;
        // From here on stored pictures can't be loaded until the test allows it near the end.
        loading = new();
        if (moment == "put on")
        {
            // Not through Print, which would wait for the request. The move has to come between
            // the press and the request.
            PutOn!.Clicked.Invoke();
            Drag(projector);
            Until(() => answer != null);
        }
        else Print();
        // The request has been made but not answered yet.
        if (moment == "stored") Drag(projector);
        Answer(true);
        Until(() => Pictures == 1);
        // The design already has the picture, but its texture is still held back.
        if (moment == "loaded") Drag(projector);
        loading.TrySetResult(true);
        Step(5);
        // Whatever the moment, the move wins: the guide shows the picture, and the late texture
        // doesn't come onto the cloth.
        Assert.Equal((true, null), (projector.Guide.IsVisible, Shown));
    }

    public async Task<ProjectedTexture?> CreateProjectedTextureAsync(Texture? newProjection)
    {
        // Each request gets its own answer, and Print takes this field as the sign that one is
        // waiting. An answer of false gives null, which means not stored.
        answer = new();
        if (!await answer) return null;
        var id = $"{stored.Count}";
        stored[id] = new(1, 1);
        return new() { ProjectionId = id, ProjectionRemoteUrl = id };
    }

    public async Task<Ref<Texture>> LoadProjectedTextureAsync(ProjectedTexture? projection)
    {
        if (loading != null) await loading;
        // Only ids given out by CreateProjectedTextureAsync can be loaded, others throw.
        return CreateRef.FromAny(stored[projection!.ProjectionId!]);
    }

    private static void Drag(ProjectorNavigation projector)
    {
        var middle = Camera.Main!.WorldToScreen(projector.Guide.Node.Position).Xy();
        Run(PointerScript.Drag(middle, middle + new Vector2(20, 20), 0.2f));
    }

    private void Print()
    {
        PutOn!.Clicked.Invoke();
        Until(() => answer != null);
    }

    private void Answer(bool isStored)
    {
        var next = answer!;
        // Emptied before the result is set, as whoever waits may go on at once and make a new
        // request, which would otherwise be wiped out.
        answer = null;
        next.TrySetResult(isStored);
        Step(5);
    }

    private void Choose(string name)
    {
        // Time for the question to open before its button is looked for, and below for it to
        // close.
        Step(30);
        Find(name)!.Clicked.Invoke();
        Step(60);
    }

    /// <summary>
    /// Of several buttons with the same name the last one counts, and null means there is none.
    /// </summary>
    private Button? Find(string name) => editor.Customizer.View.Node.GetAllBelow<Button>().LastOrDefault(found => found.Node.Name == name);
}
