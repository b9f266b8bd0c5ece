using Moxaris.Components.Avatars;
using Moxaris.MakeupPresets;
using Moxaris.Stage;

namespace Moxaris.OwnAvatar;

/// <summary>
/// The signed-in user's avatar, alive on the plain stage. All screens share the one: it is loaded once and stays, hidden,
/// while they don't need it.
/// </summary>
public interface IUserUnifiedMoxari
{
    /// <summary>With its camera, movements and place on the stage. Null until it is loaded.</summary>
    IAvatarController? Avatar { get; }

    /// <summary>All that can be changed of it. Null until it is loaded.</summary>
    UnifiedMoxariController? Controller => Avatar?.Controller;

    IFocusable? Focusable => Avatar?.Focusable;

    bool IsLoaded => Avatar != null;

    /// <summary>Whether it has the stage.</summary>
    bool IsVisible { get; }

    /// <summary>Something of it isn't saved, or still on its way.</summary>
    bool IsDirty { get; }

    /// <summary>The definition as it was last loaded or saved.</summary>
    string? SavedDefinition { get; }

    /// <summary>Chosen in the editors, which share it here. So is the category of make-up.</summary>
    string? CurrentSelectedTattooSlot { get; set; }

    MakeupPresetCategory CurrentSelectedMakeupCategory { get; set; }

    /// <summary>
    /// All who ask while it loads share that load, and its failure. After one, the next call tries again. So it does for clothes and
    /// colours that couldn't be had, while the avatar is there without them.
    /// </summary>
    /// <param name="filterNonPersistentAttributes">
    /// Without clothes, make-up and tattoos, see <see cref="AvatarDefinitionFilter"/>. What is saved then has none either.
    /// </param>
    /// <exception cref="Exception">Nobody can tell which avatar the user has, or its content can't be had.</exception>
    Task LoadAsync(bool filterNonPersistentAttributes);

    /// <summary>Waits for a load that somebody else begins.</summary>
    Task WaitUntilLoadedAsync();

    /// <summary>Puts it on the stage, in place of whoever stands there, or takes it off. The stage is empty until it is loaded.</summary>
    void SetVisible(bool visible);

    /// <summary>For a change that takes a while: it counts as unsaved from now on, and saving waits for it.</summary>
    /// <returns>The same change.</returns>
    Task Expect(Task change);

    /// <summary>Does nothing without changes. What isn't stored by the end of the program, the next one saves.</summary>
    /// <exception cref="Exception">They could not be stored. They are still there, and still unsaved.</exception>
    Task SaveChangesAsync();

    /// <summary>For those who end the program, and don't want the next one to save what this one couldn't.</summary>
    void GiveUpSaving();

    /// <summary>Makes it what it was when it was last loaded or saved.</summary>
    Task DiscardChangesAsync();

    /// <summary>Another one was stored for the user, such as that of a look: from now on it is this one.</summary>
    Task TakeStoredAsync();

    /// <summary>As it is now. Null until it is loaded.</summary>
    AvatarDefinition? GetAvatarDefinition();

    /// <summary>Waits until it is loaded.</summary>
    Task<string> GetAvatarDefinitionJsonAsync();

    /// <summary>Frees what it holds. Does nothing while it loads.</summary>
    void Unload();
}
