/*
 * Holds the running app of a script and the folder that its data lies in. UseData only notes the
 * folder and Start reads it, so a change while the app runs counts from the next start on.
 * StartOnce does nothing when the app runs already, while OpenGallery starts at once, with a scene
 * in place of the whole app. Restart keeps folder and scene, so the app finds what it stored
 * before.
 */
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.UI;

namespace Moxaris.Desktop.Drive;

/// <summary>The app as the driver runs it: started once, with data of its own.</summary>
internal sealed class AppSession : IDisposable
{
    private string? data, freshData;
    private GalleryScene? gallery;
    private RunningApp? app;
    private bool isRunning;

    public string? CurrentScreen => gallery?.Name ?? Screens?.CurrentScreenId;

    /// <exception cref="DriveException">Most scenes of the gallery have none.</exception>
    public RunningApp Services => app ?? throw new DriveException("This scene has no services.");

    /// <summary>
    /// Without a screen service this is true, as null differs from false, so waits go on until
    /// there is one.
    /// </summary>
    public bool IsChangingScreens => gallery == null && Screens?.IsInTransition != false;

    private static IScreenService? Screens => ServiceManager.TryGet<IScreenService>();

    public void UseFreshData() => UseData(freshData = Directory.CreateTempSubdirectory("moxaris").FullName);

    public void UseData(string folder)
    {
        data = folder;
        RunningApp.Trouble = null;
    }

    public void OpenGallery(GalleryScene scene)
    {
        gallery = scene;
        Start();
    }

    public void StartOnce()
    {
        if (!isRunning) Start();
    }

    public void Restart()
    {
        End();
        Start();
    }

    public void End()
    {
        if (isRunning) FrameLoop.Close();
        isRunning = false;
        app?.Dispose();
        app = null;
    }

    /// <summary>
    /// May run twice: End then finds nothing left to end, and deleting a folder that is gone throws
    /// a DirectoryNotFoundException, which is an IOException.
    /// </summary>
    public void Dispose()
    {
        End();
        try
        {
            if (freshData != null) Directory.Delete(freshData, recursive: true);
        }
        catch (IOException) { } // Something still writes there. The system empties the folder that it lies in.
    }

    private void Start()
    {
        if (data == null) UseFreshData();
        ProcessStatics.Reset();
        FrameLoop.Reset();
        Folders.Data = data!;
        if (gallery == null) app = RunningApp.Start();
        else
        {
            if (gallery.NeedsServices) app = RunningApp.StartServices();
            gallery.Open();
        }
        isRunning = true;
        FrameLoop.Step();
    }
}
