using Moxaris.Engine.Animation;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.UI.Widgets;

/// <summary>How much an <see cref="OutlineButton"/> calls.</summary>
public enum ButtonTone { Main, Second, Bad }

/// <summary>Adds the app's own buttons and indicators to templates, in the look of everything else.</summary>
public static class WidgetTemplates
{
    private static readonly AnimationClip turn = MakeTurn();

    public static OutlineButton OutlineButton(this Area area, string name, string label, ButtonTone tone = ButtonTone.Main)
    {
        var colors = area.Colors;
        var (fill, pressed, ink) = tone switch
        {
            ButtonTone.Main => (colors.Accent, colors.AccentPressed, colors.OnAccent),
            ButtonTone.Bad => (colors.Bad, Color.Lerp(colors.Bad, Color.Black, 0.15f), colors.OnAccent),
            _ => (colors.Tint, Color.Lerp(colors.Tint, colors.Accent, 0.15f), colors == Look.Dark ? colors.Text : colors.Accent),
        };
        var button = area.Free(name).Sized(-1, Look.MainButtonHeight);
        button.Node.Add<Image>(set => set.Color = Color.Clear);
        var outline = button.Box("Outline", fill, Look.MainButtonHeight / 2);
        var face = button.Box("Fill", fill, Look.MainButtonHeight / 2);
        var text = button.Label("Label", label, Look.Strong, ink, HorizontalAlign.Center);
        outline.Rect.Fill();
        face.Rect.Fill();
        text.Rect.Fill(Look.Margin, 0, Look.Margin, 0);
        (outline.IsHitTarget, face.IsHitTarget) = (false, false);
        return button.Node.Add<OutlineButton>(set =>
        {
            (set.RectTransform, set.ButtonText) = (button.Rect, text);
            (set.OutlineImage, set.OutlineRectTransform) = (outline, outline.Rect);
            (set.ButtonImage, set.ButtonRectTransform) = (face, face.Rect);
            (set.startEnabled, set.AnimationTime) = (true, 0.2f);
            set.DefaultState = new() { ButtonColor = fill, OutlineColor = fill, TextColor = ink };
            set.PressedState = new() { ButtonColor = pressed, OutlineColor = pressed, TextColor = ink, scaleFactor = 0.96f };
            set.DisabledState = new() { ButtonColor = colors.Line, OutlineColor = colors.Line, TextColor = colors.Disabled };
        });
    }

    /// <summary>A button around whatever is put into it.</summary>
    public static MoxarisButton AnimatedButton(this Area area, string name, float width, float height, Action<Area> content) =>
        area.AnimatedButton<MoxarisButton>(name, width, height, content);

    /// <inheritdoc cref="AnimatedButton(Area, string, float, float, Action{Area})"/>
    public static T AnimatedButton<T>(this Area area, string name, float width, float height, Action<Area> content) where T : MoxarisButton, new()
    {
        var button = area.Free(name, width, height);
        button.Node.Add<Image>(set => set.Color = Color.Clear);
        var group = button.Free("Group");
        group.Rect.Fill();
        var faded = group.Node.Add<CanvasGroup>();
        content(group);
        button.Node.Add<PressFeel>();
        return button.Node.Add<T>(set => (set.canvasGroup, set.buttonGroupRT) = (faded, group.Rect));
    }

    public static MoxarisButton AnimatedIconButton(this Area area, string name, string symbol, Color? color = null) =>
        area.AnimatedButton(name, Look.Touch, Look.Touch, group => group.Icon("Icon", symbol, color));

    public static MoxarisButton AnimatedTextButton(this Area area, string name, string label, Color? color = null) =>
        area.AnimatedButton(name, -1, Look.Touch, group => group.Label("Label", label, Look.Strong, color ?? group.Colors.Accent, HorizontalAlign.Center).Rect.Fill());

    /// <summary>Full while it is selected, fainter while another one is.</summary>
    public static T FadesWhenDeselected<T>(this T button, float alpha = 0.45f) where T : MoxarisButton
    {
        foreach (var (animation, from, to) in new[] { (button.OnSelectionAnimation, alpha, 1f), (button.OnDeselectionAnimation, 1f, alpha) })
        {
            (animation.isOn, animation.time) = (true, Look.Quick);
            (animation.scaleRange, animation.alphaRange) = (new(1), new(from, to));
        }
        return button;
    }

    /// <summary>Hidden until it is shown.</summary>
    public static Spinner LoadingSpinner(this Area area, string name, float size = 40)
    {
        var spinner = area.Free(name, size, size);
        var turning = spinner.Icon("Progress", "Loading", area.Colors.Accent, size);
        var player = spinner.Node.Add<ClipPlayer>(set => set.Add(turn));
        spinner.Node.IsActive = false;
        return spinner.Node.Add<Spinner>(set => (set.ProgressForeground, set.RotationAnimation) = (turning, player));
    }

    private static AnimationClip MakeTurn()
    {
        var clip = new AnimationClip { Name = Spinner.ProgressAnimation, Length = 0.9f };
        clip.Tracks.Add(ClipTrack.Rotation("Progress", Enumerable.Range(0, 5).Select(quarter =>
            (clip.Length * quarter / 4, Rotation.FromEuler(new(0, 0, -90 * quarter))))));
        return clip;
    }
}

/// <summary>Lets a button of the app give way under the finger like every other control.</summary>
public sealed class PressFeel : Control
{
    public override bool IsInteractable => base.IsInteractable && Get<MoxarisButton>() is not { Interactable: false };
}
