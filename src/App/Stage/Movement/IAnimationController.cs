using Moxaris.Components.Animations.Model;

namespace Moxaris.Stage;

/// <summary>Plays the movements of looks on the stage's avatar, over and over.</summary>
public interface IAnimationController
{
    /// <summary>Seconds.</summary>
    float MontageTime { get; }

    float FrameRate { get; }

    /// <summary>Empty while the avatar does nothing in particular.</summary>
    string? CurrentCollection { get; set; }

    /// <summary>What is saved with the look: also a movement that can't be had just now, until another one is chosen.</summary>
    string? StoredCollection { get; set; }

    /// <summary>The clip that shows the movement on pictures: its best moment. Null while the avatar does nothing in particular.</summary>
    string? Pose { get; }

    Task PlayAnimation(string? collectionId);

    Task PlayAnimation(AnimationCollectionMetadata? collectionMetadata);

    void StopAnimation();

    void RestartAnimation();

    void SetToDefaultAnimation();

    void SetToImagePlacementIdleAnimation();
}
