/*
 * Chooses the next step in the navigation graph from the state of the design in hand. Link looks
 * up the nodes connected to a node's ports and keeps them in fields, and EvaluateAndGetNext
 * returns one of these. Link has to run first, since the fields are null until then.
 */
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;

namespace Moxaris.Customization.Designer;

/// <summary>Pictures have a step of their own.</summary>
public sealed class UgcRegionTexturePlacementEvaluationNode : NavigationEvaluationNode
{
    public BaseNavigationNode? IsGoingToStyles;
    public BaseNavigationNode? IsGoingToPlaceImage;

    /// <summary>
    /// The field names are the port names too, so renaming a field changes which port is looked up.
    /// </summary>
    public override void Link() => (IsGoingToStyles, IsGoingToPlaceImage) = (this.At(nameof(IsGoingToStyles)), this.At(nameof(IsGoingToPlaceImage)));

    public override INavigationNode? EvaluateAndGetNext() =>
        CustomizationContext.CurrentUgcRegionEditState == UgcRegionEditState.Regions ? IsGoingToStyles : IsGoingToPlaceImage;
}

public sealed class UgcStyleCustomizationOptionEvaluationNode : NavigationEvaluationNode
{
    public BaseNavigationNode? IsColor;
    public BaseNavigationNode? IsPattern;

    public override void Link() => (IsColor, IsPattern) = (this.At(nameof(IsColor)), this.At(nameof(IsPattern)));

    /// <summary>
    /// Only Pattern leads to the pattern step; every other option counts as colour.
    /// </summary>
    public override INavigationNode? EvaluateAndGetNext() =>
        CustomizationContext.CurrentCustomizableWearable.StyleCustomizationOption == StyleCustomizationView.CustomizationOption.Pattern ? IsPattern : IsColor;
}

/// <summary>Garments with one form have no pieces to choose.</summary>
public sealed class UgcTypeEvaluationNode : NavigationEvaluationNode
{
    public BaseNavigationNode? IsBasic;
    public BaseNavigationNode? IsGenerative;

    public override void Link() => (IsBasic, IsGenerative) = (this.At(nameof(IsBasic)), this.At(nameof(IsGenerative)));

    /// <summary>
    /// Without a template neither branch fits, and the result is null.
    /// </summary>
    public override INavigationNode? EvaluateAndGetNext() =>
        CustomizationContext.CurrentCustomizableWearable.Template is { } template ? template.IsBasic ? IsBasic : IsGenerative : null;
}

internal static class Ports
{
    /// <summary>
    /// Null when nothing is connected or the node is of another type. Two connections on one port
    /// make SingleOrDefault throw.
    /// </summary>
    public static BaseNavigationNode? At(this GraphNode node, string port) => node.ConnectedTo(port).SingleOrDefault() as BaseNavigationNode;
}
