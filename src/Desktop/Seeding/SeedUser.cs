/*
 * Signs a person in by one-time code and then calls the services in that person's name. SignIn is
 * the way to get an instance: it leaves two configurations, one with the ID token for the main
 * service and one with the access token for the social service, and the other members build their
 * API clients from these. Files go up in two steps, first asking for a place and then sending the
 * bytes. Failed uploads throw, so a seeding run stops instead of going on with missing files.
 */
using System.Net.Http.Json;
using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.LocalServices.Seed;
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.Desktop.Seeding;

/// <summary>Somebody who uses the services as the app does.</summary>
internal sealed class SeedUser
{
    /// <summary>
    /// They differ in address and in token: main holds the ID token, social the access token. A
    /// client built on the wrong one would send the wrong token.
    /// </summary>
    private readonly Configuration main, social;

    private SeedUser(string name, string id, Configuration main, Configuration social) => (Name, Id, this.main, this.social) = (name, id, main, social);

    public string Name { get; }

    public string Id { get; }

    public FeedApi Feed => new(social);

    public LookApi Looks => new(social);

    public GameFeatureApi Features => new(main);

    /// <param name="code">Gives the one-time code that was sent last.</param>
    public static async Task<SeedUser> SignIn(string name, Func<string> code)
    {
        // Needed only until the tokens are read; the configurations keep these as strings after it
        // is disposed.
        using var auth = new AuthClient("moxaris-desktop");
        // The name needs an entry in People.Phones. The first challenge is answered with the way
        // to send the code, the second with the code itself.
        var challenge = (CustomAuth.ConfirmationRequiredChallenge?)await new CustomAuth(auth).PasswordlessSignIn(People.Phones[name]);
        challenge = (CustomAuth.ConfirmationRequiredChallenge?)await challenge!.SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        // The code is asked for only now, after the request to send it has been answered. As it is
        // whichever was sent last, people must sign in one after another; two at once could get
        // each other's code.
        await challenge!.Confirm(code());
        var main = new Configuration { BasePath = "https://api.moxaris.test/v1", AccessToken = auth.IdToken };
        // The id comes from the service, which knows the user by the token.
        return new(name, (await new UserApi(main).GetUserAsync())!.UserId!, main,
            new() { BasePath = "https://social.moxaris.test", AccessToken = auth.AccessToken });
    }

    /// <summary>Gives the address of the stored file.</summary>
    public async Task<string> Upload(string path, byte[] content)
    {
        // The service names two addresses for the path: the bytes are put to the presigned one,
        // and the other is returned for use in looks and patterns.
        var place = (await new ImageApi(main).ImageUploadAsync(new(path), Id))!;
        using var answer = await Http.Client.PutAsync(place.PresignedUrl, new ByteArrayContent(content));
        answer.EnsureSuccessStatusCode();
        return place.DistributionUrl!;
    }

    public Task SaveAvatar(string definition) =>
        new AvatarApi(main).CreateAvatarAsync(new(Id, Avatar.StatusEnum.Visible, Avatar.GenderEnum.Nonbinary, Avatar.DefTypeEnum.Normal, definition));

    /// <summary>Into the own closet, too.</summary>
    public async Task<Wearable> Save(WearableCreate design)
    {
        // The closet entry needs the wearable as the service returned it, with its id, and not the
        // request.
        var wearable = (await new WearableApi(main).CreateWearableAsync(design))!;
        await Take(wearable);
        return wearable;
    }

    public Task Block(SeedUser other) => new SocialUserApi(social).BlockUserAsync(other.Id, "BLOCK");

    public async Task Introduce(string name, string bio)
    {
        // The name goes to the main service and the bio to the GraphQL one. That request carries
        // both tokens: access as bearer, ID in a header of its own.
        await new UserApi(main).UpdateUserAsync(new(name), social.AccessToken, Id);
        using var request = new HttpRequestMessage(HttpMethod.Post, "https://graph.moxaris.test/consumer/graphql");
        request.Headers.Authorization = new("Bearer", social.AccessToken);
        request.Headers.Add("x-id-token", main.AccessToken);
        request.Content = JsonContent.Create(new { operationName = "UpsertUserProfile", variables = new { input = new { bio } } });
        using var answer = await Http.Client.SendAsync(request);
        answer.EnsureSuccessStatusCode();
    }

    public async Task EmptyCloset()
    {
        // Reads what is held and withdraws it all in one update, one entry per item.
        var held = (await new ClosetApi(social).GetClosetAsync(Id))!.Wearables!;
        await new ClosetApi(social).UpdateClosetAsync(
            new([.. held.Select(item => new ClosetUpdateClosetUpdates(ClosetUpdateClosetUpdates.OpEnum.Withdraw, new(wearables: item)))]), Id);
    }

    /// <summary>Takes a design into the closet.</summary>
    public Task Take(Wearable design) => new ClosetApi(social).UpdateClosetAsync(
        new([new(ClosetUpdateClosetUpdates.OpEnum.Deposit, new(wearables: new(design.WearableId, design.FullAssetName, design.CreatedBy)))]), Id);
}
