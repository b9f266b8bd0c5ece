/*
 * Declares one call that sends the wanted path and brings back an address for uploading the bytes
 * and another for reading them; the image itself is not part of the request body.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Hands out places in object storage.</summary>
public partial interface IImageApi : IApiAccessor
{
    [Operation("POST /image/{userId}")]
    ImageResponse? ImageUpload(ImageUpload? body, string? userId);
}

/// <inheritdoc cref="IImageApi"/>
public partial class ImageApi(Configuration? configuration = null) : RestApi(configuration), IImageApi;
