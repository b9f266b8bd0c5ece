using Moxaris.Api.Web;
using Moxaris.Engine.Files;

namespace Moxaris.Utils;

// Pictures that are kept as files, so that they are fetched only once.
public static partial class TextureUtils
{
    /// <summary>Fetches the picture into the file. A failure is reported and leaves no file behind.</summary>
    public static async Task PreloadAndSaveTextureFromUrl(string url, string filePath)
    {
        try
        {
            var picture = await Http.Client.GetByteArrayAsync(url);
            await Task.Run(() => SafeFile.Write(filePath, picture));
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(exception);
        }
    }

    /// <summary>An empty reference when there is no such file or it holds no picture.</summary>
    public static Ref<Texture> LoadTextureFromFile(string filePath)
    {
        if (!File.Exists(filePath))
        {
            CrashReporter.LogWarning("Missing filepath: " + filePath);
            return default;
        }
        try
        {
            var texture = ImageCodec.DecodeNow(File.ReadAllBytes(filePath), Path.GetFileNameWithoutExtension(filePath))
                ?? throw new InvalidDataException($"{filePath} holds no picture.");
            return CreateRef.FromEngineObject(texture);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return default;
        }
    }
}
