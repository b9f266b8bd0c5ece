/*
 * Hands out upload addresses, takes the objects that are put there and serves them. The handler in
 * AddTo stores the hash of a random key with the user and path, and only the address it returns
 * holds the key itself. Uploads looks that key up, receives and checks the bytes in a temporary
 * file, and then uses up the key and puts the file in place within one database write. Media reads
 * the same folders by user and path.
 */
using System.Net.Mime;
using System.Security.Cryptography;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.Limits;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Media;

/// <summary>Users ask for an address that takes one object, put it there, and everybody reads it from the media host.</summary>
internal static class ObjectStorage
{
    /// <summary>Nothing that people upload is shown as a page.</summary>
    private static readonly Dictionary<string, string> Types = new()
    {
        [".png"] = MediaTypeNames.Image.Png, [".jpg"] = MediaTypeNames.Image.Jpeg, [".jpeg"] = MediaTypeNames.Image.Jpeg, [".mp4"] = "video/mp4",
    };

    private sealed record Request(string? Path);
    /// <summary>
    /// A row of upload_keys, and also a plain pair of user and path for IsOnDesign.
    /// </summary>
    private sealed record UploadKey(string UserId, string Path);

    public static void AddTo(Service main) => main.Post("/image/{me}", Needs.IdToken, call =>
    {
        // When a design already has the picture at this path, the name gets a suffix:
        // Patterns/a.png becomes Patterns/a-, a new GUID and .png. The check of the place comes
        // after that, so it covers the path that is stored.
        var path = call.Read<Request>().Path ?? "";
        // The design stays as it is, and the new picture gets an address of its own.
        if (IsOnDesign(call.Backend, call.Db, new(call.Me, path)))
            path = $"{path[..^Path.GetExtension(path).Length]}-{Guid.NewGuid()}{Path.GetExtension(path)}";
        if (call.Backend.Media.Find(call.Me, path) is null) throw Refusal.Unreadable("The path must lead to a place in the user's own folder");
        // 24 random bytes give 48 hexadecimal digits, which need no escaping in the address.
        var key = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));
        call.Db.Execute("insert into upload_keys values (@hash, @Me, @path)", new { hash = Tokens.Hash(key), call.Me, path });
        return new
        {
            PresignedUrl = $"https://{HostNames.Upload}/object?key={key}",
            DistributionUrl = MediaFolder.AddressOf(call.Me, path),
        };
    });

    public static Service Uploads()
    {
        var service = new Service();
        service.Raw("PUT", "/object", async call =>
        {
            var hash = Tokens.Hash(call.Query("key") ?? "");
            // Looking the key up before the body is read spares receiving a file that would be
            // refused anyway. It is only a first look; the one inside the write decides.
            if (call.Backend.Database.Read(db => Find(db, hash)) is null) throw new Refusal(403, "The upload key is not valid");
            var arrival = call.Backend.Media.NewArrival();
            try
            {
                // The inner block closes the file before it is placed, and the database write
                // starts only after the slow transfer is over.
                await using (var file = File.Create(arrival))
                {
                    await Router.CopyAsync(call.Http.Request.Body, file, Most.File, call.Http.RequestAborted);
                    // MediaHeader.Check reads from the current position, which is the end after
                    // copying.
                    file.Position = 0;
                    MediaHeader.Check(file);
                }
                // Finding the key, testing for a design and deleting the key belong in the same
                // write, so that two uploads with one key can't both be placed.
                return await call.Backend.Database.WriteAsync(db =>
                {
                    // The user may have gone, or the key been used, while the bytes arrived.
                    var key = Find(db, hash) ?? throw new Refusal(403, "The upload key is not valid");
                    if (IsOnDesign(call.Backend, db, key)) throw new Refusal(409, "A design has the picture that is there");
                    db.Execute("delete from upload_keys where hash = @hash", new { hash });
                    // The path passed the same Find when the key was issued, which is why null
                    // isn't expected here.
                    MediaFolder.Place(arrival, call.Backend.Media.Find(key.UserId, key.Path)!);
                    return Answer.Empty();
                });
            }
            finally
            {
                // Removes what a refused or broken upload left. File.Delete does nothing when the
                // file is no longer there.
                File.Delete(arrival);
            }
        });
        return service;
    }

    public static Service Media()
    {
        var service = new Service();
        // Serve picks the content type by the lower-case extension, so .PNG is image/png, and an
        // extension that Types lacks is sent as plain bytes.
        service.Get("/users/{userId}/{path*}", Needs.Nothing, call => Serve(call, call["path"]));
        service.Get("/user/{userId}/profile.png", Needs.Nothing, call => Serve(call, "profile.png"));
        service.Get("/1.mp4", Needs.Nothing, _ => Answer.Embedded("sample.mp4", "video/mp4"));
        return service;
    }

    // Who may not list the objects isn't told which there are.
    private static Answer Serve(Call call, string path) =>
        call.Backend.Media.Find(call["userId"], path) is { } file && File.Exists(file)
            ? new Answer.File(file, Types.GetValueOrDefault(Path.GetExtension(file).ToLowerInvariant(), MediaTypeNames.Application.Octet))
            : throw new Refusal(403, "Access denied");

    /// <summary>
    /// File.Exists is false for null, so a path that Find rejects counts as not on a design, and
    /// AddTo refuses it afterwards.
    /// </summary>
    private static bool IsOnDesign(Backend backend, SqliteConnection db, UploadKey place) =>
        File.Exists(backend.Media.Find(place.UserId, place.Path)) && Names.IsOnDesign(db, place.UserId, place.Path);

    private static UploadKey? Find(SqliteConnection db, string hash) =>
        db.QueryFirstOrDefault<UploadKey>("select userId, path from upload_keys where hash = @hash", new { hash });
}
