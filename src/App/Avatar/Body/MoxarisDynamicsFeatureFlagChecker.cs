using Moxaris.Characters.Dynamics;

namespace Moxaris.Components.Avatars;

/// <summary>Lets a feature flag decide whether hair and other loose parts of avatars swing.</summary>
public sealed class MoxarisDynamicsFeatureFlagChecker : Component
{
    private DynamicsManager dynamicsManager = null!;

    /// <summary>Adds the manager of all that swings, which asks the flag.</summary>
    public static void AddToScene() =>
        new Node("Dynamics").Add<MoxarisDynamicsFeatureFlagChecker>(checker => checker.dynamicsManager = checker.Node.Add<DynamicsManager>());

    public static bool CheckDynamicsEnabled() => FeatureManager.IsOn(SharedFeatureFlags.Dynamics);

    protected override void OnStart() => dynamicsManager.OnCheckDynamicsEnabled += CheckDynamicsEnabled;

    protected override void OnDestroyed() => dynamicsManager.OnCheckDynamicsEnabled -= CheckDynamicsEnabled;
}
