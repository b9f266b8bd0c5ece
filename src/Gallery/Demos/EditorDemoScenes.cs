/*
 * Builds gallery scenes in which a customization editor stands alone over the stage. The generic
 * base lays out the page, then adds a controller of type T and hands it the services it depends
 * on, the drawer editor, the Edit button and the rectangle to show the subject in. The controller
 * reports failures through Tell, which puts up a notice that pressing Edit takes down again. The
 * concrete scenes only choose T and give the script of taps and checks.
 */
using Moxaris.Core;
using Moxaris.Customization.Framework;
using Moxaris.Engine.Objects;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery.Demos;

/// <summary>An editor by itself: the stage, and Edit as the one thing to do.</summary>
public abstract class EditorDemoScene<T> : DemoScene where T : CustomizationDemoController, new()
{
    protected sealed override DemoStep Build(Area page, Node steps, Initializer services)
    {
        // The bottom inset and the height of the main button together, so that the view ends above
        // the Edit button instead of running behind it.
        const int Below = StyleSheet.BottomInset + (int)StyleSheet.MainButtonHeight;
        var view = page.Free("View");
        view.Rect.Fill(0, StyleSheet.TopInset, 0, Below);
        var editor = page.DrawerEditor("Editor");
        page.StageWindow("Window");
        var edit = Area.Overlay(page.Node, page.Colors).Push().MainButton("Edit", "Edit");
        // Whoever goes on editing saves again anyway.
        edit.onClick.Add(() => Notice.Hide());
        return steps.Add<T>(set =>
        {
            (set.dependencies, set.Customizer, set.EditButton, set.ViewPort) = ([services], editor, edit, view.Rect);
            set.Tell = (problem, again) => Notice.ShowFailure(problem, again);
        });
    }
}

/// <summary>The editor of looks, with everything that the content offers.</summary>
public sealed class LookEditorScene : EditorDemoScene<LookCustomizationDemoController>
{
    public override string Steps => $"""
        tap Edit
        tap Outfit
        {PickAndUndo("Shirts", "shirt-0001-tee_skin0001")}
        tap Content/Back
        step 0.5
        drag 350,830 60,830 0.3
        step 0.5
        tap Make-up
        {PickAndUndo("Eyes", "eyeMakeup-0002-smoky")}
        tap Content/Back
        {PickAndUndo("Skin", "SkinMaterialData_skin0003")}
        tap CreateNew
        see CustomizeColor/Content/Title Customize
        drag 207,330 320,250 0.3
        tap Save
        gone CustomizeColor
        hold Beside/Selected 1.3
        tap ColorButtons/Delete
        see SkinMaterialData_skin0001/Selected
        tap Body
        tap Shape
        see Height
        """;

    /// <summary>
    /// PickAndUndo("Eyes", "eyeMakeup-0002-smoky") gives four steps: tap the page, tap the thing,
    /// tap Undo, and check that eyeMakeup-0002-smoky/Selected is gone. Raw strings drop their own
    /// indentation, so the lines fit into the script at its level.
    /// </summary>
    private static string PickAndUndo(string page, string thing) => $"""
        tap {page}
        tap {thing}
        tap Undo
        gone {thing}/Selected
        """;
}

/// <summary>The editor of the avatar alone.</summary>
public sealed class AvatarEditorScene : EditorDemoScene<AvatarCustomizationDemoController>
{
    public override string Steps => """
        tap Edit
        see Hair
        """;
}
