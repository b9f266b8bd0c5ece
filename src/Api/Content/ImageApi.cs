using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Hands out places in object storage.</summary>
public interface IImageApi : IApiAccessor
{
    ImageResponse? ImageUpload(ImageUpload? body, string? userId);
    ApiResponse<ImageResponse> ImageUploadWithHttpInfo(ImageUpload? body, string? userId);
    Task<ImageResponse?> ImageUploadAsync(ImageUpload? body, string? userId);
    Task<ApiResponse<ImageResponse>> ImageUploadAsyncWithHttpInfo(ImageUpload? body, string? userId);
}

/// <inheritdoc cref="IImageApi"/>
public class ImageApi(Configuration? configuration = null) : RestApi(configuration), IImageApi
{
    private static class Operations
    {
        public static readonly Operation<ImageResponse> ImageUpload = new("POST /image/{userId}", "body, userId");
    }

    public ImageResponse? ImageUpload(ImageUpload? body, string? userId) => Call(Operations.ImageUpload, body, userId).Data;
    public ApiResponse<ImageResponse> ImageUploadWithHttpInfo(ImageUpload? body, string? userId) => Call(Operations.ImageUpload, body, userId);
    public Task<ImageResponse?> ImageUploadAsync(ImageUpload? body, string? userId) => Data(CallAsync(Operations.ImageUpload, body, userId));
    public Task<ApiResponse<ImageResponse>> ImageUploadAsyncWithHttpInfo(ImageUpload? body, string? userId) =>
        CallAsync(Operations.ImageUpload, body, userId);
}
