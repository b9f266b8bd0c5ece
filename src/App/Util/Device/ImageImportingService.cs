/*
 * Lets the user pick a picture and keeps it as the last loaded image. LoadImageFromGallery asks
 * for permission, opens the picker, destroys the previous picture and hands the path to Load,
 * which reads the file in the background, checks it, decodes it and, if asked, crops or pads it to
 * a square. Each outcome comes back as an ImageImportingStatus, which Reason puts into words for
 * the user. The installer registers the service under its interface.
 */
using System.Runtime.InteropServices;
using Moxaris.Engine.Device;

namespace Moxaris.Utils;

public enum ImageImportingStatus
{
    Error, Success, Denied, RequiresPermission, ImageTooSmall, ImageTooBig, EmptyPath,
    Folder, Gone, Forbidden, OutOfReach,
}

public static class ImageImportingReasons
{
    /// <summary>What is said when a picture can't be used.</summary>
    public static string Reason(this ImageImportingStatus status) => status switch
    {
        ImageImportingStatus.ImageTooSmall => $"It needs at least {ImageImportingService.MinTextureSize} pixels each way.",
        ImageImportingStatus.ImageTooBig => "It is too large.",
        ImageImportingStatus.Denied or ImageImportingStatus.RequiresPermission => "We can't see your images.",
        ImageImportingStatus.Folder => "It is a folder. Please choose a picture in it.",
        ImageImportingStatus.Gone => "It isn't there any more.",
        ImageImportingStatus.Forbidden => "You don't have the permission to open it.",
        ImageImportingStatus.OutOfReach => "It can't be reached. Please copy it here first.",
        _ => "Please save it as a JPEG first, and choose that.",
    };
}

/// <summary>Lets the user bring in a picture, which usually comes as a square.</summary>
public interface IImageImportingService
{
    /// <summary>The last picture, until the next one comes or you destroy it.</summary>
    Texture? LastLoadedImage { get; }

    string LastLoadedImagePath { get; }

    string? LastLoadedImageName { get; }

    /// <param name="preserveAspect">Shows all of it with clear margins, instead of its middle.</param>
    /// <param name="maxTargetTextureSize">A larger picture is scaled down.</param>
    /// <param name="title">Tells the user what they choose it for.</param>
    /// <param name="isSquare">Otherwise all of it comes in its own shape.</param>
    Task<ImageImportingStatus> LoadImageFromGallery(bool preserveAspect, int maxTargetTextureSize, string title = "Choose an image", bool isSquare = true);

    void DestroyLastImage();
}

/// <inheritdoc/>
public sealed class ImageImportingService : IImageImportingService
{
    /// <summary>
    /// The shorter side of the decoded picture must reach this, and its longer side must not exceed
    /// MaxTextureSize.
    /// </summary>
    public const int MinTextureSize = 100;
    public const int MaxTextureSize = 4096;

    // Beyond any camera: a file that claims more would only fill the memory.
    private const long MostPixels = 300_000_000, MostBytes = 1_000_000_000;

    /// <summary>How long a file may take to be read: a share that is gone never answers.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(15);

    public Texture? LastLoadedImage { get; private set; }

    public string LastLoadedImagePath { get; private set; } = "";

    /// <summary>
    /// Null before the first load, and empty after DestroyLastImage.
    /// </summary>
    public string? LastLoadedImageName { get; private set; }

    public async Task<ImageImportingStatus> LoadImageFromGallery(bool preserveAspect, int maxTargetTextureSize, string title = "Choose an image",
        bool isSquare = true)
    {
        var gallery = PhotoGallery.Current;
        if (gallery.Permission == GalleryPermission.ShouldAsk) gallery.RequestPermission();
        // Permission is read anew, so an answer that is there once the request returns counts at
        // once. If it is still open, the caller gets RequiresPermission and can try again.
        if (gallery.Permission != GalleryPermission.Granted)
            return gallery.Permission == GalleryPermission.Denied ? ImageImportingStatus.Denied : ImageImportingStatus.RequiresPermission;

        LastLoadedImagePath = await gallery.PickImage(title) ?? "";
        if (LastLoadedImagePath.Length == 0) return ImageImportingStatus.EmptyPath;
        // Comes after the check for an empty path, so backing out of the picker keeps the last
        // picture, though its path is already empty. A pick that fails later leaves no picture.
        DestroyLastImage();
        try
        {
            var status = await Load(LastLoadedImagePath, preserveAspect, maxTargetTextureSize, isSquare);
            if (status == ImageImportingStatus.Error) CrashReporter.LogError("Couldn't load texture from " + LastLoadedImagePath);
            return status;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return ImageImportingStatus.Error;
        }
    }

    public void DestroyLastImage()
    {
        LastLoadedImage?.DestroyImmediate();
        (LastLoadedImage, LastLoadedImageName) = (null, "");
    }

    /// <summary>The picture at the largest size that can be brought in. The given one is gone afterwards.</summary>
    public static Texture ResizeImage(Texture texture)
    {
        // Smaller pictures grow as well: 8192 by 2048 becomes 4096 by 1024, and 1024 by 512
        // becomes 4096 by 2048.
        var scale = (double)MaxTextureSize / Math.Max(texture.Width, texture.Height);
        var resized = texture.Resample((int)(texture.Width * scale), (int)(texture.Height * scale));
        texture.DestroyImmediate();
        return resized;
    }

    private async Task<ImageImportingStatus> Load(string path, bool preserveAspect, int largestSide, bool isSquare)
    {
        var reading = Task.Run(() => Read(path));
        // Only the waiting ends here: the read itself can't be cancelled, and its late result is
        // dropped.
        if (await Task.WhenAny(reading, Task.Delay(Patience)) != reading) return ImageImportingStatus.OutOfReach;
        var (status, file) = await reading;
        if (status != ImageImportingStatus.Success) return status;
        // If no size can be read, this block is skipped and the checks after decoding decide
        // alone.
        if (OwnPicture.ReadSize(file) is var (width, height))
        {
            // Multiplied as long, because 50,000 by 50,000 is already more than an int holds.
            if ((long)width * height > MostPixels) return ImageImportingStatus.ImageTooBig;
            // A panorama that is large enough stays so.
            var (shorter, longer) = (Math.Min(width, height), Math.Max(width, height));
            // Raises the caller's limit so that scaling down doesn't push the shorter side below
            // the minimum. For 8000 by 1000 and a limit of 512, the shorter side would shrink to
            // 64; 100 * 8000 / 1000 + 1 gives 801, which leaves it about 100. The 1 makes up for
            // the integer division.
            if (shorter >= MinTextureSize) largestSide = Math.Max(largestSide, Math.Min(MinTextureSize * longer / shorter + 1, MaxTextureSize));
        }
        var image = await OwnPicture.DecodeAsync(file, largestSide, Path.GetFileNameWithoutExtension(path));
        if (image == null) return ImageImportingStatus.Error;
        if (Math.Min(image.Width, image.Height) < MinTextureSize) return Refused(ImageImportingStatus.ImageTooSmall);
        if (Math.Max(image.Width, image.Height) > MaxTextureSize) return Refused(ImageImportingStatus.ImageTooBig);
        LastLoadedImageName = image.Name;
        LastLoadedImage = !isSquare ? image : preserveAspect ? Padded(image) : Cropped(image);
        // Cropped and Padded made a new texture, so the decoded one is no longer needed. Without a
        // square it is LastLoadedImage itself and must live on.
        if (isSquare) image.Destroy();
        return ImageImportingStatus.Success;

        ImageImportingStatus Refused(ImageImportingStatus status)
        {
            // LastLoadedImage doesn't hold it yet, so nothing else would destroy it.
            image.DestroyImmediate();
            return status;
        }
    }

    /// <summary>
    /// Runs on a worker thread and turns the usual file errors into a status. Other exceptions come
    /// out at the await in Load, and LoadImageFromGallery reports them as Error.
    /// </summary>
    private static (ImageImportingStatus Status, byte[] File) Read(string path)
    {
        try
        {
            // Asked first, because opening a folder as a file throws UnauthorizedAccessException
            // and would be told as Forbidden.
            if (Directory.Exists(path)) return (ImageImportingStatus.Folder, []);
            using (var file = File.OpenRead(path))
                if (!OwnPicture.IsOne(file)) return (ImageImportingStatus.Error, []);
            // The length is checked before the bytes are read, so a huge file never gets into
            // memory.
            return new FileInfo(path).Length > MostBytes ? (ImageImportingStatus.ImageTooBig, []) : (ImageImportingStatus.Success, File.ReadAllBytes(path));
        }
        catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException)
        {
            return (ImageImportingStatus.Gone, []);
        }
        catch (UnauthorizedAccessException)
        {
            return (ImageImportingStatus.Forbidden, []);
        }
        catch (IOException)
        {
            // The exceptions for missing files derive from IOException too, so their catch has to
            // stay above this one.
            return (ImageImportingStatus.OutOfReach, []);
        }
    }

    private static Texture Cropped(Texture image)
    {
        var side = Math.Min(image.Width, image.Height);
        var square = Square(side);
        // Takes the middle: of 400 by 300, the 300 columns from 50 on. An odd remainder leaves one
        // pixel more at the far side.
        square.CopyBlock(image, (image.Width - side) / 2, (image.Height - side) / 2, side, side, 0, 0);
        return square;
    }

    // The margins are clear, and have the colour of the edge beside them: a black one would shine through at the seam.
    private static Texture Padded(Texture image)
    {
        var side = Math.Max(image.Width, image.Height);
        var square = Square(side);
        var (left, bottom) = ((side - image.Width) / 2, (side - image.Height) / 2);
        // An array with one uint per pixel, since a lambda can't capture a span.
        var source = MemoryMarshal.Cast<byte, uint>(image.Pixels).ToArray();
        Parallel.For(0, side, y =>
        {
            // Each pass writes its own row only, so the rows can be filled in parallel without a
            // lock.
            var row = MemoryMarshal.Cast<byte, uint>(square.Pixels.AsSpan(y * side * 4, side * 4));
            // Rows in the margin take the nearest row of the picture. With 400 by 200, bottom is
            // 100: row 30 reads row 0, and row 350 reads row 199.
            var from = Math.Clamp(y - bottom, 0, image.Height - 1) * image.Width;
            for (var x = 0; x < side; x++)
            {
                var isInside = x >= left && x < left + image.Width && y >= bottom && y < bottom + image.Height;
                var pixel = source[from + Math.Clamp(x - left, 0, image.Width - 1)];
                // The mask keeps the three colour bytes and sets the fourth, the opacity, to 0.
                row[x] = isInside ? pixel : pixel & 0x00FFFFFF;
            }
        });
        return square;
    }

    /// <summary>
    /// At the largest side of 4096 this makes 67,108,864 bytes, well within an int.
    /// </summary>
    private static Texture Square(int side) => new(side, side, new byte[side * side * 4]) { HasMips = true };
}

[AutoResolve(24)]
public sealed class NativeMobilePluginsInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<ImageImportingService>().As<IImageImportingService>();
}
