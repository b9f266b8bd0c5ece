/*
 * Picks one of two next nodes in the navigation by whether a feature flag is on, asking again at
 * each evaluation.
 */
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Designer;

/// <summary>Leads elsewhere while a feature is open.</summary>
public sealed class FeatureFlagEvaluator : NavigationEvaluationNode
{
    public SerializableFeatureFlag featureFlag = new();
    public BaseNavigationNode? FeatureFlagOn;
    public BaseNavigationNode? FeatureFlagOff;

    /// <summary>
    /// The nodes are looked up by the fields' own names, so renaming a field changes which
    /// connection is found.
    /// </summary>
    public override void Link() => (FeatureFlagOn, FeatureFlagOff) = (this.At(nameof(FeatureFlagOn)), this.At(nameof(FeatureFlagOff)));

    /// <summary>
    /// An empty flag name counts as off, without asking the feature manager.
    /// </summary>
    public override INavigationNode? EvaluateAndGetNext() =>
        featureFlag.featureFlag != "" && FeatureManager.IsOn(featureFlag) ? FeatureFlagOn : FeatureFlagOff;
}
