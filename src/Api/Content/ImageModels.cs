using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class ImageUpload(string? path = null) : ApiModel<ImageUpload>
{
    /// <summary>Where the object is to lie in the user's own folder.</summary>
    public string Path { get; set; } = Required(path);
}

public class ImageResponse(string? presignedUrl = null, string? distributionUrl = null) : ApiModel<ImageResponse>
{
    /// <summary>Takes one PUT of the object's bytes.</summary>
    public string? PresignedUrl { get; set; } = presignedUrl;
    /// <summary>Where the object can be read afterwards.</summary>
    public string? DistributionUrl { get; set; } = distributionUrl;
}
