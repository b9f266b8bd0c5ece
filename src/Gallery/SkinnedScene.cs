/*
 * Sets three toys on a stage, each with its own colour and place, under one fixed camera. The last
 * two start "Idle" at 0.9 and 1.6, so that the group doesn't move in step.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Skinned things with blend shapes, moved by a clip.</summary>
public sealed class SkinnedScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        // Used for the stage and for the camera's background, so that the floor runs into the
        // distance without an edge. Change both together.
        var floor = Color.FromRgb(0xE9E2F7);
        Toy.AddStage(floor);
        Toy.Add(null, Color.FromRgb(0xFF5FA6));
        var friend = Toy.Add(null, Color.FromRgb(0x7C55FF));
        friend.Node.SetPlacement(new(0.95f, 0, 1.1f), Rotation.FromEuler(0, 12, 0));
        friend.Play("Idle", time: 0.9f);
        var third = Toy.Add(null, Color.FromRgb(0x2CC48F));
        third.Node.SetPlacement(new(-0.95f, 0, 1.5f), Rotation.FromEuler(0, -14, 0));
        third.Play("Idle", time: 1.6f);
        var camera = new Node("Camera") { LocalPosition = new Vector3(0, 1.75f, -6.6f), LocalEuler = new(7, 0, 0) };
        camera.Add<Camera>(set => (set.IsMain, set.FieldOfView, set.Background) = (true, 38, floor));
    }
}
