/*
 * Shows six cards whose pictures come through one shared ImageLoader, from addresses that
 * SamplePictures serves with a different outcome each, apart from two that share one. Every card
 * carries a PictureCard, which goes from a spinner to either the picture or a note of failure, and
 * a tap starts it over. Whatever a card shows hangs below a single content node that is replaced
 * at each change. The card also holds the Ref to its sprite and disposes it when it loads again or
 * is destroyed.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.UI;
using Moxaris.Utils;
using Sprite = Moxaris.Engine.Graphics.Sprite;

namespace Moxaris.Gallery;

/// <summary>Pictures from the web: on their way, there, and none for one reason or another. A tap asks again.</summary>
public sealed class PictureLoadingScene : GalleryScene
{
    private readonly ImageLoader loader = new();

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Pictures on their way", StyleSheet.Headline);
        page.Label("Intro", "Tap a card to ask for its picture again.", StyleSheet.Body, StyleSheet.Light.SecondText);
        var grid = page.Free("Cards");
        grid.Node.Add<Engine.Ui.GridLayout>(
            set => (set.CellSize, set.Spacing, set.Constraint, set.ConstraintCount) = (new(179, 216), new(16), GridConstraint.Columns, 2));
        Show(grid).Forget();
    }

    private async Task Show(Area grid)
    {
        var picture = await SamplePictures.Take(420, 420, Color.FromRgb(0xFF5FA6), Color.FromRgb(0xFFE1EE));
        // The picture must be served before the first card is made, because AddCard starts loading
        // at once.
        SamplePictures.Serve(Engine.Graphics.ImageCodec.EncodePng(picture));
        // The first two cards ask for the same address through the same loader; the others have
        // one to themselves.
        foreach (var (label, how) in new[]
                 {
                     ("There", "good"), ("There, fetched once", "good"), ("Slow", "slow"),
                     ("Missing", "missing"), ("Refused", "refused"), ("Damaged", "damaged"),
                 })
            AddCard(grid, label, SamplePictures.Address(how));
    }

    private void AddCard(Area grid, string label, string address)
    {
        var card = grid.Column(label, 8);
        var frame = card.Free("Frame").Sized(179, 179);
        frame.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (grid.Colors.Raised, StyleSheet.CardCorner));
        frame.Node.Add<ImageMask>();
        card.Label("Label", label, StyleSheet.Small, grid.Colors.SecondText, Engine.Text.HorizontalAlign.Center);

        // The loader, address and colours are set after the component is added, so Load must not
        // run before the next line. The button calls the same Load for every later try.
        var view = frame.Node.Add<PictureCard>();
        (view.Loader, view.Address, view.Colors) = (loader, address, grid.Colors);
        frame.Node.Add<Button>().Clicked.Add(view.Load);
        view.Load();
    }

    /// <summary>Shows what is known of one picture, and lets go of it at its end.</summary>
    private sealed class PictureCard : Component
    {
        /// <summary>
        /// Owned by this card. LoadPicture disposes it before asking again, which on the first load
        /// means its default value.
        /// </summary>
        private Ref<Sprite> shown;
        private Node? content;

        public ImageLoader Loader { get; set; } = null!;

        public string Address { get; set; } = "";

        public Palette Colors { get; set; } = StyleSheet.Light;

        public void Load() => LoadPicture().Forget();

        protected override void OnDestroyed() => shown.Dispose();

        private async Task LoadPicture()
        {
            shown.Dispose();
            NewContent().Spinner("Spinner");
            // The spinner stands in for the old picture during this wait, since NewContent has
            // already removed the node that showed the disposed sprite.
            shown = await Loader.LoadImageAsSpriteAsync(Address, Lifetime);
            // The card may be destroyed during the wait. OnDestroyed has then already run and
            // disposed the earlier value, so the new Ref has to be let go here, and no nodes may
            // be built. A Ref without an item counts as a failure.
            if (IsDestroyed) shown.Dispose();
            else if (shown.Item is { } sprite) ShowPicture(sprite);
            else ShowFailure();
        }

        private void ShowPicture(Sprite sprite)
        {
            // Starts fully transparent and is faded in below. It is no hit target, so that taps
            // reach the button on the frame.
            var picture = new Node("Picture", NewContent().Node)
                .Add<Image>(set => (set.Sprite, set.Color, set.IsHitTarget) = (sprite, Color.White.WithAlpha(0), false));
            picture.Rect.Fill();
            picture.TweenAlpha(1, StyleSheet.Quick);
        }

        private void ShowFailure()
        {
            var failure = NewContent().Column("Failure", 4, alignment: ChildAlignment.MiddleCenter);
            failure.Rect.Fill();
            failure.Push();
            failure.Icon("Icon", "hide_image", Colors.SecondText, 32);
            failure.Label("Text", "No picture", StyleSheet.Small, Colors.SecondText, Engine.Text.HorizontalAlign.Center);
            failure.Label("TryAgain", "Try again", StyleSheet.Small, Colors.AccentText, Engine.Text.HorizontalAlign.Center);
            failure.Push();
        }

        /// <summary>
        /// Destroying the one content node removes the spinner, picture or failure note together,
        /// so callers need not know what was shown before.
        /// </summary>
        private Area NewContent()
        {
            content?.Destroy();
            content = new Node("Content", Node);
            var area = new Area(content, Colors);
            area.Rect.Fill();
            return area;
        }
    }
}
