/*
 * Builds the navigation graph of the clothes designer. From the root, an evaluation node leads
 * basic garments straight to the areas, while generative ones pass through the dice and the pieces
 * first. From an area the way goes on to styles, and from there to pattern or color, or to placing
 * a picture. The small helpers make the nodes, set which buttons they offer and connect the ports
 * of evaluation nodes by name.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Customization.Designer;

/// <summary>The contents of the editor in which people design clothes.</summary>
public static class WearableDesigner
{
    /// <summary>
    /// The height that each step's page is given, by step.
    /// </summary>
    private const float Pieces = 128, Surfaces = 128, Styles = 160, Pattern = 112, Colors = 240, Picture = 112, Dice = 112;

    /// <summary>
    /// Usual is for steps from which one can leave or finish the design. Pattern, color and picture
    /// offer Submit instead of Create.
    /// </summary>
    private const ActionBarFlags History = ActionBarFlags.Undo | ActionBarFlags.Redo, Usual = History | ActionBarFlags.Exit | ActionBarFlags.Create;

    /// <summary>Hangs on a node of another editor, as the way to make something new or to change it.</summary>
    /// <param name="root">Where a visit begins and ends.</param>
    public static NavigationNode MakeNode(CustomizationControllerBase root)
    {
        // Made once and shared: both ways through the areas end in this same node, as they do in
        // the picture node.
        var style = Step("Style", "palette", New<UgcStyleCustomizationController>(), Styles, Usual)
            .Leading(toEdit: new UgcStyleCustomizationOptionEvaluationNode()
                .To(nameof(UgcStyleCustomizationOptionEvaluationNode.IsPattern),
                    Step("Pattern", "blur_on", New<PatternCustomizationController>(), Pattern,
                        ActionBarFlags.Submit | ActionBarFlags.Exit | ActionBarFlags.ResetAll))
                .To(nameof(UgcStyleCustomizationOptionEvaluationNode.IsColor),
                    Step("Color", "palette", new UgcStyleColorPickerCustomizationController(), Colors, ActionBarFlags.Submit).WithoutPlaces()));
        var picture = Step("Picture", "photo_library", New<UgcImagePlacementCustomizationController>(),
            Picture, History | ActionBarFlags.Submit | ActionBarFlags.Exit).WithoutPlaces();
        // One controller for both nodes that Regions makes, so its state is the same whichever way
        // leads there.
        var regionsStep = New<UgcRegionsCustomizationController>();
        var design = Editor("Design", "apparel", root);
        // The way back ends at the first step.
        design.isStackable = false;
        return design.Leading(toEdit: new UgcTypeEvaluationNode()
            .To(nameof(UgcTypeEvaluationNode.IsBasic), Regions())
            .To(nameof(UgcTypeEvaluationNode.IsGenerative), Step("Dice", "casino", new UgcRandomizerCustomizationController(), Dice, Usual).Leading(
                toEdit: Step("Pieces", "apparel", New<UgcSplitsCustomizationController>(), Pieces, Usual).Leading(toEdit: Regions()))));

        // Called once for each type of garment. Each call makes a new step and a new evaluation
        // node, but connects them to the shared style and picture nodes.
        NavigationNode Regions() =>
            Step("Areas", "texture", regionsStep, Surfaces, Usual).Leading(toEdit: new UgcRegionTexturePlacementEvaluationNode()
                .To(nameof(UgcRegionTexturePlacementEvaluationNode.IsGoingToStyles), style)
                .To(nameof(UgcRegionTexturePlacementEvaluationNode.IsGoingToPlaceImage), picture));
    }

    private static NavigationNode Step(string name, string icon, CustomizationControllerBase step, float height, ActionBarFlags actions)
    {
        var node = Page(name, icon, step, height).Offering(actions);
        // Steps can be stacked, unlike the root above, so the way back passes through them one by
        // one.
        node.isStackable = true;
        return node;
    }

    /// <summary>The only way on is its own button.</summary>
    private static NavigationNode WithoutPlaces(this NavigationNode node)
    {
        // Clears just this flag and keeps the others. It needs a node that already has its
        // configuration, such as one from Step.
        node.customizationConfig!._viewConfig.customizerViewFlags &= ~CustomizerViewFlags.NavBar;
        return node;
    }

    /// <summary>
    /// Gives back the node in its own type, so that several ports can be connected in one chain.
    /// The port has to be a name that the evaluation node knows, hence nameof at the calls.
    /// </summary>
    private static T To<T>(this T node, string port, BaseNavigationNode next) where T : NavigationEvaluationNode
    {
        node.Connect(port, next);
        return node;
    }
}
