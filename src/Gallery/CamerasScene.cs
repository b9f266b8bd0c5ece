/*
 * Sets up one output camera with a brain and three virtual cameras around a toy. A small component
 * raises the priority of one virtual camera at a time, and the brain moves the output to it. The
 * views are handed over once, in Build; after that the clock alone decides whose turn it is.
 */
using System.Numerics;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Virtual cameras take turns; the view blends from one to the next.</summary>
public sealed class CamerasScene : GalleryScene
{
    public override float PictureAfter => 1.3f;

    public override void Build(Canvas canvas)
    {
        var floor = Color.FromRgb(0xFBE6EF);
        Toy.AddStage(floor);
        var toy = Toy.Add(null, Color.FromRgb(0x7C55FF)).Node;
        var output = new Node("Camera").Add<Camera>(camera => (camera.IsMain, camera.Background) = (true, floor));
        output.Node.Add<CameraBrain>();

        var head = toy.Find("Head")!;
        var views = new[]
        {
            View("Whole", toy.Find("Chest")!, new(0, 0.5f, -5), 34), View("Face", head, new(0.5f, 0.3f, -2.4f), 34), View("Above", toy, new(2.5f, 4, -3), 34),
        };
        toy.Add<TakeTurns>(turns => turns.Views = views);
    }

    private static VirtualCamera View(string name, Node target, Vector3 offset, float fieldOfView) => new Node(name).Add<VirtualCamera>(view =>
    {
        (view.FollowTarget, view.LookAtTarget) = (target, target);
        (view.Body, view.Aim, view.TrackedOffset, view.Lens) = (CameraBody.Framing, CameraAim.LookAtTarget, offset, new(fieldOfView));
    });

    private sealed class TakeTurns : Component
    {
        public VirtualCamera[] Views { get; set; } = [];

        protected override void OnUpdate()
        {
            // Each view is live for 1.2 on the clock: at 3.0, 3.0 / 1.2 gives 2, the third view;
            // at 4.0 it gives 3, and 3 % 3 is the first again. Views must not be empty, since a
            // remainder by zero throws.
            var live = (int)(Clock.Now / 1.2f) % Views.Length;
            for (var i = 0; i < Views.Length; i++) Views[i].Priority = i == live ? 20 : 0;
        }
    }
}
