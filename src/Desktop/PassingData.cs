using Moxaris.Engine.Files;

namespace Moxaris.Desktop;

/// <summary>A data folder for what runs beside the app, whose own belongs to the app alone. It begins with nothing and leaves nothing.</summary>
internal sealed class PassingData : IDisposable
{
    private readonly string before = Folders.Data, folder = Directory.CreateTempSubdirectory("moxaris-").FullName;

    public PassingData() => Folders.Data = folder;

    public void Dispose()
    {
        Folders.Data = before;
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException) { } // Something still writes there. The system empties the folder that it lies in.
    }
}
