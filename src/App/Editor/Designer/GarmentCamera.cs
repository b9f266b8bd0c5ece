using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Stage;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Keeps the garment that is designed whole above the drawer, and large there, whoever wears it and whatever it consists of. Meanwhile the
/// avatar makes no gestures, which would lead its sleeves out of the picture, and in trousers it stands with its feet apart.
/// </summary>
public sealed class GarmentCamera : Component
{
    /// <summary>More of the screen it needn't fill. Then more of its wearer is seen.</summary>
    private const float LargestShare = 0.36f;

    /// <summary>Above and below, where what is in front of the middle of clothes is seen a little larger.</summary>
    private const float Margin = 20;

    /// <summary>Seconds from one measurement to the next, and how much of its height the garment may have moved without being framed anew.</summary>
    private const float Interval = 0.4f, Slack = 0.04f;

    /// <summary>Seconds in which most of a way is done.</summary>
    private const float Ease = 0.2f;

    private CustomizerViewBase editor = null!;
    private Bounds? garment;
    private float nextMeasurement;

    /// <summary>How its wearer was turned then.</summary>
    private Quaternion turn = Quaternion.Identity;

    /// <summary>Along the axes of the view. It begins with the whole person.</summary>
    private Bounds shown = new(new(-0.4f, 0, 0), new(0.4f, 1.8f, 0));

    /// <summary>How high a button stands on the drawer, beside which sleeves would hang.</summary>
    private float button;

    private sealed record Framing(Bounds Bounds, Vector3 TargetViewDirection, float? FieldOfView) : IFocusable
    {
        public Bounds GetBounds() => Bounds;
    }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public static GarmentCamera Make(CustomizerViewBase editor) => new Node("GarmentCamera").Add<GarmentCamera>(camera => camera.editor = editor);

    protected override void OnEnabled()
    {
        CameraFocusStateMachine.ChangeState(CameraFocusState.AvatarCategoryFocus);
        // They are as high as the room already, so only their width can grow.
        var isLong = string.Equals(Design.CurrentSubcategory, UnifiedOutfitSubcategory.Pants, StringComparison.OrdinalIgnoreCase);
        if (isLong && CustomizationContext.CurrentCustomizableAvatar?.Moxari.Animator is { } person) WideStance.Take(person, reason: this);
    }

    protected override void OnDisabled() => CameraFocusStateMachine.ChangeState(CameraFocusState.CompleteAvatarFocus);

    protected override void OnUpdate()
    {
        if (CustomizationContext.CurrentVirtualCameraController is not { } cameras || !editor.IsAlive()
            || editor.MoxariEditingRect.Rect.Height <= 2 * Margin) return;
        var view = WearableCameras.Of(Design.CurrentSubcategory);
        var from = WearableCameras.DirectionOf(view);
        FollowTurn(from);
        if ((nextMeasurement -= Clock.Delta) <= 0)
        {
            nextMeasurement = Interval;
            if (Measure(from, turn) is { } now && (garment is not { } before || Distance(before, now) > Slack * now.Size.Y)) garment = now;
        }
        if (garment is not { } goal) return;
        var way = 1 - MathF.Exp(-Clock.Delta / Ease);
        shown = new(Vector3.Lerp(shown.Min, goal.Min, way), Vector3.Lerp(shown.Max, goal.Max, way));
        button = float.Lerp(button, editor.HasCornerButton ? StyleSheet.Touch + StyleSheet.Gap : 0, way);
        cameras.SetFocusableInFocusCamera(view, Frame(view, from));
        cameras.UpdateViewportInFocusCameras(editor.MoxariEditingRect);
    }

    private static float Distance(Bounds one, Bounds other) => Math.Max(Vector3.Distance(one.Min, other.Min), Vector3.Distance(one.Max, other.Max));

    /// <summary>It stays where it is on the screen while a finger turns its wearer, without a delay.</summary>
    private void FollowTurn(Vector3 from)
    {
        var before = turn;
        turn = CustomizationContext.CurrentCustomizableAvatar?.Moxari is { IsDisposed: false } avatar ? avatar.Root.Rotation : before;
        // Measured at one moment, so that other movements don't count.
        if (turn == before || garment is not { } known || Measure(from, before) is not { } old || Measure(from, turn) is not { } now) return;
        var (min, max) = (now.Min - old.Min, now.Max - old.Max);
        garment = new(known.Min + min, known.Max + max);
        shown = new(shown.Min + min, shown.Max + max);
    }

    /// <summary>As it hangs now, on a wearer who is turned like this. Null until all of it is worn.</summary>
    private static Bounds? Measure(Vector3 from, Quaternion turn)
    {
        if (CustomizationContext.CurrentCustomizableAvatar?.Moxari is not { IsDisposed: false, Renderer: { } body } avatar) return null;
        var cloth = (Design.Wearable?.Splits ?? []).Select(piece => CustomizationContext.PreviewWearableRender?.ClothOf(piece.ElementId));
        int[] parts = [.. cloth.Select(piece => piece == null ? -1 : Array.IndexOf(body.SharedMaterials, piece.Material))];
        if (parts.Length == 0 || parts.Contains(-1)) return null;
        var (ahead, turned) = (BoundsOf(Quaternion.Identity), BoundsOf(turn));
        // It is as far away as from the front, or farther: narrow sides would come near, and go again.
        var more = Math.Max(ahead.Size.X - turned.Size.X, 0) / 2 * Vector3.UnitX;
        return new(turned.Min - more, turned.Max + more);

        Bounds BoundsOf(Quaternion turn)
        {
            var toView = avatar.Root.InverseWorldMatrix * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Rotation.Look(-from)) * turn);
            return parts.Select(part => body.GetBounds(part, toView)).Aggregate((one, other) => one.Union(other));
        }
    }

    private Framing Frame(MoxarisVirtualCameraCatalog view, Vector3 from)
    {
        var (size, room, screen) = (shown.Size, editor.MoxariEditingRect.Rect.Size, VirtualScreen.ReferenceResolution);
        var free = room - new Vector2(0, 2 * Margin);
        var metresPerUnit = Math.Max(Math.Max(size.X / free.X, size.Y / free.Y), MathF.Sqrt(size.X * size.Y / (LargestShare * screen.X * screen.Y)));
        // What is left of the room goes to the side where the face is.
        var spare = free.Y * metresPerUnit - size.Y;
        var above = view switch
        {
            MoxarisVirtualCameraCatalog.UpperBodyFocusCamera => spare / 2 - Math.Min(button * metresPerUnit, spare),
            MoxarisVirtualCameraCatalog.HeadFrontFocusCamera => -spare / 2,
            _ => 0,
        };
        var center = Vector3.Transform(shown.Center with { Y = shown.Center.Y + above }, Rotation.Look(-from));
        var half = new Vector3(room.Y * metresPerUnit / 2);
        return new(new(center - half, center + half), from, ViewDistance.AngleOf(screen.Y * metresPerUnit));
    }
}
