/*
 * Declares the HTTP operations on a user's record, with UserApi as the class that implements them
 * over RestApi.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The signed-in user's record.</summary>
public partial interface IUserApi : IApiAccessor
{
    [Operation("DELETE /user/{userId}?accessToken")]
    void DeleteUser(string? userId, string? accessToken);

    [Operation("GET /user")]
    User? GetUser();

    /// <summary>
    /// The token comes before the id here, unlike in the path; both are strings, so swapped
    /// arguments still compile.
    /// </summary>
    [Operation("PATCH /user/{userId}/user?accessToken")]
    User? UpdateUser(UserUpdate? body, string? accessToken, string? userId);

    [Operation("PATCH /user/{userId}")]
    string? UploadImage(UserImageUpload? body, string? userId);
}

/// <inheritdoc cref="IUserApi"/>
public partial class UserApi(Configuration? configuration = null) : RestApi(configuration), IUserApi;
