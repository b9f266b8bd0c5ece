namespace Moxaris.Characters;

/// <summary>How much of the avatar the camera shows.</summary>
public enum CameraFocusState { CompleteAvatarFocus = 0, AvatarCategoryFocus = 1 }

/// <summary>Says what avatars may do while they stand at ease: close to the camera, nothing that would take them out of the picture.</summary>
public static class CameraFocusStateMachine
{
    private static CameraFocusState state;

    public static void ChangeState(CameraFocusState state) => CameraFocusStateMachine.state = state;

    /// <summary>The triggers that <see cref="CycleIdleBehavior"/> may set.</summary>
    public static string[] GetAllowableAnimationTransitions() => state == CameraFocusState.AvatarCategoryFocus ? [] :
    [
        "male-idle-alt-1", "female-idle-alt-1", "unified-idle-alt-1", "male-idle-alt-2", "female-idle-alt-2", "unified-idle-alt-2", "unified-idle-alt-3",
    ];
}
