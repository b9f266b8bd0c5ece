using System.Numerics;
using Moxaris.Characters.Dynamics;
using Moxaris.CMS.Service.Animation;
using Moxaris.Components.Animations.Model;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <inheritdoc/>
/// <param name="virtualCameraController">Looks where the clips say. Without one, whoever shows the avatar chooses the view.</param>
public sealed class LookAnimationController(AnimatorSwitcherComponents animatorSwitcherComponents, IAnimationLoader animationLoader,
    IAnimationCollectionMetadataProvider metadataProvider, VirtualCameraController<AnimationVirtualCameraCatalog>? virtualCameraController)
    : IAnimationController, IDisposable
{
    /// <summary>Seconds that a look without a movement of its own is shown for.</summary>
    private const float DefaultMontageTime = 4;

    private readonly RuntimeControllerSwitcher switcher = new(animatorSwitcherComponents);
    private AnimationCollectionMetadata? currentCollectionMetadata;
    private string? withdrawn;
    private bool isLocked;

    // Counts the choices: what was chosen last plays, however long the clips of others take to load.
    private int choices;
    private Action? movement;

    public float MontageTime { get; private set; }

    public float FrameRate => switcher.FrameRate;

    public string? CurrentCollection { get; set => field = StoredCollection = value; }

    public string? StoredCollection { get; set; }

    /// <summary>Not so while the stored movement can't be had. Nobody misses one that is no longer offered.</summary>
    public bool IsWhole => CurrentCollection == StoredCollection || StoredCollection == withdrawn;

    public string? Pose => currentCollectionMetadata?.AssetAddressesInUse is { } clips ? clips.Split(',')[0] + "_pose" : null;

    /// <summary>While the avatar isn't on the stage, movements only get ready. They begin when it comes.</summary>
    public bool IsOnStage
    {
        get;
        set
        {
            field = value;
            if (value) movement?.Invoke();
            else switcher.Stop();
        }
    } = true;

    /// <summary>What stands on the ground.</summary>
    private Node? MoxariTransform => animatorSwitcherComponents.BodyAnimator?.Node.Parent;

    public Task PlayAnimation(string? collectionId) => PlayAnimation(collectionId, Task.CompletedTask);

    /// <param name="body">Who moves. The clips are fetched meanwhile.</param>
    public async Task PlayAnimation(string? collectionId, Task body)
    {
        if (!string.IsNullOrEmpty(collectionId))
        {
            var choice = ++choices;
            var collection = await metadataProvider.GetAnimationMetadata(collectionId);
            if (collection == null) withdrawn = collectionId;
            if (choice == choices) await PlayAnimation(collection, body);
            return;
        }
        await body;
        choices++;
        (CurrentCollection, currentCollectionMetadata) = ("", null);
        MontageTime = DefaultMontageTime;
        if (!isLocked) Show(BeginDefault);
    }

    public Task PlayAnimation(AnimationCollectionMetadata? collectionMetadata) => PlayAnimation(collectionMetadata, Task.CompletedTask);

    private async Task PlayAnimation(AnimationCollectionMetadata? collectionMetadata, Task body)
    {
        if (collectionMetadata == null) return;
        var choice = ++choices;
        using var montage = CreateRef.FromDisposable(await MontageUtils.GetMontage(animationLoader, collectionMetadata));
        await body;
        if (choice != choices) return;
        currentCollectionMetadata = collectionMetadata;
        if (montage.Item!.MoxariAnimations.Item is not { Count: > 0 })
        {
            CrashReporter.LogWarning(
                $"[AnimationController] Found empty moxari animations for collection: {collectionMetadata.Collection}. Reverting to default "
                    + $"animation instead.");
            var stored = StoredCollection;
            await PlayAnimation((string?)null);
            if (stored == collectionMetadata.Collection) StoredCollection = stored;
            return;
        }
        CurrentCollection = collectionMetadata.Collection;
        switcher.Init(montage.New());
        MontageTime = switcher.MontageTime;
        if (!isLocked) Show(Begin);
    }

    /// <summary>
    /// While it is locked, the avatar does nothing in particular, and others choose the view. What is chosen by then begins once it is unlocked.
    /// </summary>
    public void ToggleLock(bool value)
    {
        if (isLocked == value) return;
        isLocked = value;
        if (value) Show(BeginDefault);
        else RestartAnimation();
    }

    public void StopAnimation() => switcher.Stop();

    /// <summary>Also ends a lock: whoever takes a video of the look wants to see it.</summary>
    public void RestartAnimation()
    {
        if (string.IsNullOrEmpty(CurrentCollection)) return;
        isLocked = false;
        Show(Begin);
    }

    public void SetToDefaultAnimation()
    {
        choices++;
        Show(BeginDefault);
    }

    public void SetToImagePlacementIdleAnimation()
    {
        choices++;
        Show(() => Idle(animatorSwitcherComponents.ImagePlacementIdleAnimatorController));
    }

    public void Dispose()
    {
        choices++;
        switcher.Dispose();
    }

    private void Show(Action movement)
    {
        this.movement = movement;
        if (IsOnStage) movement();
    }

    private void BeginDefault()
    {
        Idle(animatorSwitcherComponents.DefaultAnimatorController);
        animatorSwitcherComponents.AnimatedCameraState.OnSceneSwitched(AnimatedCameraState.DefaultSceneId);
        virtualCameraController?.ResetOutputCamera();
        virtualCameraController?.ActivateVirtualCamera(AnimationVirtualCameraCatalog.FullBodyFocusCamera);
    }

    private void Idle(AnimatorController? controller)
    {
        switcher.Stop();
        if (animatorSwitcherComponents.BodyAnimator is { } animator)
        {
            animator.Controller = controller;
            animator.Update(0);
        }
        SnapToGround();
        SettleHair();
    }

    private void Begin()
    {
        switcher.Play();
        animatorSwitcherComponents.AnimatedCameraState.OnSceneSwitched(CurrentCollection);
        virtualCameraController?.ActivateVirtualCamera(AnimationVirtualCameraCatalog.AnimatedCamera);
        // Others may float or lie, and are where their clips put them.
        if (currentCollectionMetadata?.SnapToGround?.Contains("true") == true) SnapToGround();
        else MoxariTransform?.SetPlacement(Vector3.Zero, Quaternion.Identity);
        SettleHair();
    }

    /// <summary>The first picture of a movement shows hair as it hangs in it, and not on its way from the pose before.</summary>
    private void SettleHair()
    {
        if (MoxariTransform is { } moxari) DynamicsStructure.RequestPreWarmBelow(moxari);
    }

    /// <summary>Stands the avatar's lowest point, as it is posed now, on the ground in the middle of the stage.</summary>
    private void SnapToGround()
    {
        if (MoxariTransform is not { } moxari)
        {
            CrashReporter.LogError("SnapToGround error: could not get the moxari's transform.");
            return;
        }
        if (moxari.GetBelow<SkinnedRenderer>() is not { } renderer) return;
        var wasExact = renderer.HasExactBounds;
        renderer.HasExactBounds = true;
        moxari.Position = new(0, moxari.Position.Y - renderer.Bounds.Min.Y, 0);
        renderer.HasExactBounds = wasExact;
    }
}
