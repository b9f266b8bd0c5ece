namespace Moxaris.Assets;

/// <summary>
/// Stores pictures and videos, and keeps local copies of them. Failures are reported and answered, not thrown.
/// </summary>
public interface IMoxarisS3Service
{
    /// <summary>Gives the address of the stored object; an empty text says that it isn't stored.</summary>
    /// <param name="s3FilePath">The object's place among those of the user, such as "Looks/1/video.mp4".</param>
    Task<string> UploadObject(string s3FilePath, string localFilePath);

    /// <inheritdoc cref="UploadObject(string, string)"/>
    /// <param name="existingFilePath">A file that holds the same bytes and can serve as the local copy.</param>
    Task<string> UploadObject(string s3FilePath, byte[] data, string? existingFilePath = null);

    /// <param name="fileName">What the local copy is to be called.</param>
    Task<S3DownloadResponse> DownloadObject(string? distributionUrl, string fileName);

    /// <summary>Forgets the local copy.</summary>
    void DeleteObject(string distributionUrl);
}

public readonly record struct S3DownloadResponse(bool wasDownloaded, string? downloadedFilePath);

/// <summary>What went wrong with stored objects. It is only reported.</summary>
public sealed class MoxarisS3OperationException(string message, Exception? inner = null) : Exception(message, inner);
