/*
 * Answers PickImage at once with the file it was given, without asking anybody, and hands
 * permissions, settings and saving on to a PhotoGallery of its own, which do there what they do
 * otherwise.
 */
using Moxaris.Engine.Device;

namespace Moxaris.Desktop.Drive;

/// <summary>The user's own pictures, of which one is always chosen.</summary>
internal sealed class ChosenPhoto(string file) : IPhotoGallery
{
    private readonly PhotoGallery others = new();

    public GalleryPermission Permission => others.Permission;

    public GalleryPermission RequestPermission() => others.RequestPermission();

    public void OpenSettings() => others.OpenSettings();

    public Task<string?> Save(string album, string fileName, Func<Stream, Task> write) => others.Save(album, fileName, write);

    public Task<string?> PickImage(string title) => Task.FromResult<string?>(file);
}
