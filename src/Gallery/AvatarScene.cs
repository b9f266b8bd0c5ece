using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>The avatar on the plain stage. Dragging turns it; each button shows the next thing of its kind.</summary>
public sealed class AvatarScene : GalleryScene
{
    /// <summary>Parts of an outfit, what they can hold, and what is worn at first.</summary>
    private static readonly (string Part, string Symbol, string[] Subcategories, string? First)[] parts =
    [
        ("Hair", "ContentCut", ["hair"], "hair-0007-braid_skin0000"),
        ("Top", "TshirtCrewOutline", ["shirt", "hoodie", "jacket", "dress", "underwearTop"], "shirt-0001-tee_skin0000"),
        ("Legs", "Hanger", ["pants", "shorts", "skirt", "underwearBottom"], "pants-0001-jeans_skin0000"),
        ("Shoes", "ShoeSneaker", ["shoes"], "shoes-0001-sneakers_skin0000"),
        ("Extras", "Glasses", ["glasses", "hat", "earrings", "mask", "bag", "watch", "bracelet", "facialHair"], null),
    ];

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        var mannequin = AvatarStage.Build(new(0, 0.86f, 3.75f), canvas);

        var bar = new Area(canvas.Node, Look.Light).Row("Choices", 0, alignment: ChildAlignment.MiddleCenter);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.SizeDelta, bar.Rect.AnchoredPosition) = (Vector2.Zero, Vector2.UnitX, new(0, 44), new(0, 46));
        foreach (var (part, symbol, subcategories, first) in parts)
            Choice(part, symbol, [.. AvatarStage.Wearables(subcategories)], first, id => mannequin.WearAsync(part, id));
        Choice("Build", "HumanMaleFemale", ["female", "male"], "female", build => Task.FromResult(mannequin.Build = build));
        Choice("Face", "EmoticonOutline", Mannequin.Faces, Mannequin.Faces[0], face => Task.FromResult(mannequin.Face = face));
        Choice("Skin", "Palette", Mannequin.Skins, Mannequin.Skins[0], skin => Task.FromResult(mannequin.Skin = skin));
        Choice("Pose", "HumanHandsup", [.. Mannequin.Poses.Keys], "Standing", pose => Task.FromResult(mannequin.Pose = pose));
        Loading = DressAsync(mannequin);
        Loading.Forget();

        void Choice(string name, string symbol, string[] options, string? first, Func<string, Task> choose)
        {
            var at = Array.IndexOf(options, first);
            bar.IconButton(name, symbol).Clicked.Add(() => ChangeAsync().Forget());

            async Task ChangeAsync()
            {
                at = (at + 1) % options.Length;
                await choose(options[at]);
                await mannequin.ShowAsync();
            }
        }
    }

    private static async Task DressAsync(Mannequin mannequin)
    {
        foreach (var (part, _, _, first) in parts) await mannequin.WearAsync(part, first);
        await mannequin.ShowAsync();
    }
}
