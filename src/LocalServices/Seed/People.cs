/*
 * Fills a freshly emptied database with the users of the embedded people.json, along with their
 * agreements, follows and blocks. Ids are hashed from names, so links between people, and other
 * seeding code, need no lookup. A person's place in the file also counts: it sets the creation
 * time, the age of follows and, where none is given, the phone number. Phones offers the same
 * numbers by name, worked out through the same PhoneOf.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Agreements;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Seed;

/// <summary>The users of a fresh start. Those with a purpose are test accounts, which anybody can sign in to.</summary>
public static class People
{
    /// <summary>People who don't want to give their own number type one such as 202 555 01.., so nobody here has one of those.</summary>
    private const string FirstOrdinaryPhone = "+177155583";
    /// <summary>
    /// In seconds, so the now that is passed in must be in seconds too.
    /// </summary>
    private const long Day = 24 * 3600;

    /// <summary>
    /// One entry of people.json. Follows and Blocks hold the names of other entries, spelled
    /// exactly alike, since the id is hashed from that spelling. An entry that leaves out Agreed
    /// has agreed.
    /// </summary>
    private sealed record Person
    {
        public string? Name { get; init; }
        public string? FirstName { get; init; }
        public string? LastName { get; init; }
        public string? Bio { get; init; }
        public string? Instagram { get; init; }
        public string? Email { get; init; }
        public string? Phone { get; init; }
        public string? Purpose { get; init; }
        public string? Error { get; init; }
        public long Recommended { get; init; }
        public bool Agreed { get; init; } = true;
        public string[] Follows { get; init; } = [];
        public string[] Blocks { get; init; } = [];
    }

    /// <summary>Everybody who has a name, with the phone number that they sign in with.</summary>
    public static IReadOnlyDictionary<string, string> Phones { get; } =
        Read().Select((person, i) => (person.Name, Phone: PhoneOf(person, i)))
            .Where(entry => entry.Name != null).ToDictionary(entry => entry.Name!, entry => entry.Phone);

    /// <summary>
    /// These are plain inserts, so the tables must have been emptied before, as Seeding.Fill does.
    /// </summary>
    internal static void Add(SqliteConnection db, long now)
    {
        var people = Read();
        for (var i = 0; i < people.Length; i++)
        {
            var person = people[i];
            var phone = PhoneOf(person, i);
            // Somebody without a name is identified by the phone number, and so gets another id
            // when that number changes.
            var userId = IdOf(person.Name ?? phone);
            // Accounts are created a day apart in file order: the first 90 days ago, the eleventh
            // 80 days ago.
            db.Execute(
                """
                insert into users (userId, phoneNumber, email, name, nameKey, firstName, lastName, bio, instagram, recommended, created, lastModified)
                values (@userId, @phone, @Email, @Name, @key, @FirstName, @LastName, @Bio, @Instagram, @Recommended, @created, @created)
                """,
                new
                {
                    userId,
                    phone,
                    key = person.Name is null ? null : Users.Key(person.Name),
                    created = now - 90 * Day + i * Day,
                    person.Email,
                    person.Name,
                    person.FirstName,
                    person.LastName,
                    person.Bio,
                    person.Instagram,
                    person.Recommended,
                });
            // Only people with a purpose become test accounts; Error may stay null.
            if (person.Purpose is not null)
                db.Execute("insert into test_phones values (@phone, @Purpose, @Error)", new { phone, person.Purpose, person.Error });
            if (person.Agreed) AgreementService.AgreeToAll(db, userId, now - 30 * Day);
        }
        // A second pass, because people may follow or block somebody further down the file.
        // Whoever does so needs a name, as the id is made from it.
        for (var i = 0; i < people.Length; i++)
        {
            // The third person's follows are all three days old. As they share one time, the
            // follow list falls back to ordering them by name.
            foreach (var name in people[i].Follows)
                db.Execute("insert into follows values (@me, @other, @time)",
                    new { me = IdOf(people[i].Name!), other = IdOf(name), time = now - (i + 1) * Day });
            foreach (var name in people[i].Blocks)
                db.Execute("insert into blocks values (@me, @other, @time)", new { me = IdOf(people[i].Name!), other = IdOf(name), time = now - Day });
        }
    }

    /// <summary>
    /// The resource must be embedded under exactly this name. Phones reads it when the class is
    /// initialized, so a missing or unreadable file, or a name used twice, fails there already.
    /// </summary>
    private static Person[] Read()
    {
        using var stream = typeof(People).Assembly.GetManifestResourceStream("people.json")!;
        return JsonSerializer.Deserialize<Person[]>(stream, Json.Options)!;
    }

    /// <summary>
    /// The place is counted from 0, so the sixth person's number ends in 25. Inserting an entry
    /// shifts the generated numbers of those after it. The suffix has two digits up to place 79.
    /// </summary>
    private static string PhoneOf(Person person, int place) => person.Phone ?? $"{FirstOrdinaryPhone}{place + 20}";

    /// <summary>The same user has the same id after every reset.</summary>
    public static string IdOf(string name) => new Guid(SHA256.HashData(Encoding.UTF8.GetBytes("seed " + name)).AsSpan(0, 16)).ToString();
}
