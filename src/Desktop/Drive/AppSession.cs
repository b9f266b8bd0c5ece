using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;

namespace Moxaris.Desktop.Drive;

/// <summary>The app as the driver runs it: started once, with data of its own.</summary>
internal sealed class AppSession
{
    private string? data;
    private GalleryScene? gallery;
    private bool isRunning;

    public string? CurrentScreen => gallery?.Name;

    public bool IsChangingScreens => false;

    public void UseFreshData() => UseData(Directory.CreateTempSubdirectory("moxaris").FullName);

    public void UseData(string folder) => data = folder;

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
    }

    private void Start()
    {
        if (data == null) UseFreshData();
        ProcessStatics.Reset();
        FrameLoop.Reset();
        Folders.Data = data!;
        if (gallery == null) throw new DriveException("There is no app yet: open a scene of the gallery.");
        gallery.Open();
        isRunning = true;
        FrameLoop.Step();
    }
}
