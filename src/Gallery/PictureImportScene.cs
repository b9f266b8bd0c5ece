/*
 * Runs a sample picture of 600 x 400 through the importing service in three ways and through three
 * texture helpers, and shows each result as a tile. The service gets its picture from
 * PhotoGallery.Current, so Show puts a ChosenPicture there for the time of its imports. The button
 * leads to Choose, which asks the same service again and puts the result into the first tile of
 * the crops. Both read LastLoadedImage from the shared service right after the load they waited
 * for.
 */
using System.Numerics;
using Moxaris.Engine.Device;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>What becomes of pictures that somebody brings in, and how parts of them are cut out.</summary>
public sealed class PictureImportScene : GalleryScene
{
    private readonly ImageImportingService import = new();

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 12);
        page.Label("Title", "Bring your own picture", StyleSheet.Headline);
        var rules = page.Row("Rules", 12, alignment: ChildAlignment.UpperLeft);
        page.Label("CropsTitle", "Parts of it", StyleSheet.Title);
        var crops = page.Row("Crops", 12, alignment: ChildAlignment.UpperLeft);
        page.Push();
        var outcome = page.Label("Outcome", "", StyleSheet.Small, StyleSheet.Light.SecondText, Engine.Text.HorizontalAlign.Center);
        page.MainButton("Choose", "Choose a picture").Clicked.Add(() => Choose(page, outcome).Forget());
        Show(rules, crops).Forget();
    }

    private async Task Show(Area rules, Area crops)
    {
        var source = await SamplePictures.Take(600, 400, Color.FromRgb(0x2CC48F), Color.FromRgb(0xD5F5E9));
        var before = PhotoGallery.Current;
        foreach (var (label, width, height, preserveAspect) in new[]
                 {
                     ("Its middle", 600, 400, false), ("All of it", 600, 400, true), ("99 x 99", 99, 99, false),
                 })
        {
            // Each round offers the source in another size: the first two differ only in whether
            // the aspect is preserved, the third squeezes it to 99 x 99.
            PhotoGallery.Current = new ChosenPicture(source.Resample(width, height));
            var status = await import.LoadImageFromGallery(preserveAspect, 2048);
            // The tile gets the result of a resample at the image's own size, not LastLoadedImage
            // itself, because the next round loads again. Without an image the tile shows the
            // reason from the status.
            AddTile(rules, label, import.LastLoadedImage is { } image ? image.Resample(image.Width, image.Height) : null, status.Reason());
        }
        // The slot is global, so the former gallery has to return for Choose to reach it.
        PhotoGallery.Current = before;

        // The pan is passed by reference and therefore needs a variable of its own.
        var pan = new System.Numerics.Vector2(420, 330);
        AddTile(crops, "Moved, zoomed", TextureUtils.ApplyPanAndZoomToTexture(ref pan, 0.6f, source));
        AddTile(crops, "With a border", TextureUtils.TextureResizeAndZoomRect(source, new(new(0.17f, 0), new(0.66f, 1)), 256, 256, 24));
        AddTile(crops, "Largest square", TextureUtils.DuplicateTexture(source, isSquare: true, x: 100));
    }

    private async Task Choose(Area page, Engine.Text.Text outcome)
    {
        var status = await import.LoadImageFromGallery(preserveAspect: false, 2048);
        outcome.Content = status == ImageImportingStatus.Success ? $"\"{import.LastLoadedImageName}\" is in."
            : $"This image can't be used. {status.Reason()}";
        // The outcome is already written at this point, for good or ill. The tile changes only if
        // the import succeeded and there is an image.
        if (import.LastLoadedImage is not { } image || status != ImageImportingStatus.Success) return;
        // Takes the first tile of the row, which Show adds as "Moved, zoomed", and swaps its
        // picture; the caption below stays. The tile has to exist by then, with its TileLook on
        // the tile's own node, as AddTile arranges it.
        page.Node.Find("Crops")!.Children[0].Get<TileLook>()!.Show(image.Resample(256, 256));
    }

    private static void AddTile(Area row, string label, Texture? texture, string refusal = "")
    {
        var tile = row.Column(label, 8).Sized(116);
        var frame = tile.Free("Frame").Sized(116, 116);
        // The look is added even when there is no texture, so that a refused tile could still be
        // given a picture later through Show.
        var look = tile.Node.Add<TileLook>();
        look.Frame = frame;
        frame.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (row.Colors.Raised, StyleSheet.SmallCorner));
        frame.Node.Add<ImageMask>();
        if (texture != null) look.Show(texture);
        else frame.Label("Refusal", refusal, StyleSheet.Small, row.Colors.Bad, Engine.Text.HorizontalAlign.Center).Rect.Fill();
        tile.Label("Label", label, StyleSheet.Caption, row.Colors.SecondText, Engine.Text.HorizontalAlign.Center);
    }

    private sealed class TileLook : Component
    {
        public Area Frame { get; set; }

        public void Show(Texture texture)
        {
            // The picture is found by its name, so the new node must be called "Picture" too;
            // otherwise the next call would leave the old one below the new one.
            Frame.Node.Child("Picture")?.Destroy();
            new Node("Picture", Frame.Node).Add<Image>(set => set.Sprite = new Sprite(texture)).Rect.Fill();
        }
    }

    /// <summary>A gallery whose user always chooses the same picture.</summary>
    private sealed class ChosenPicture(Texture picture) : IPhotoGallery
    {
        public GalleryPermission Permission => GalleryPermission.Granted;

        public GalleryPermission RequestPermission() => Permission;

        public void OpenSettings() { }

        public Task<string?> Save(string album, string fileName, Func<Stream, Task> write) => Task.FromResult<string?>(null);

        /// <summary>
        /// Answers as a user's choice would, with the path of a file. The picture is encoded as PNG
        /// under one fixed name, so later picks write to the same path.
        /// </summary>
        public Task<string?> PickImage(string title)
        {
            var path = Path.Combine(Folders.Downloads, "sample.png");
            SafeFile.Write(path, ImageCodec.EncodePng(picture));
            return Task.FromResult<string?>(path);
        }
    }
}
