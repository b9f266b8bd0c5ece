/*
 * Checks that StateFormat turns values into bytes and back without loss, makes deep copies, and
 * refuses what it can't store or read. The nested types are its samples: records, generic classes
 * and enums, with and without a stored name. NotSupportedException stands for values that can't be
 * written, InvalidDataException for bytes that can't be read.
 */
using Moxaris.Engine.Files;

namespace Moxaris.Engine.Tests.Files;

public class StateFormatTests
{
    /// <summary>
    /// Has no stored name, yet must get through Copy, both as a member of Notice and by itself.
    /// </summary>
    public enum Plain { First, Second }

    [Stored("test mood")]
    public enum Mood { Calm, Merry }

    [Stored("test notice")]
    public record Notice(string Title, Mood Mood, DateTime At, Plain Kind = Plain.Second, int? Priority = null)
    {
        public List<Notice> Replies { get; init; } = [];
    }

    [Stored("test box")]
    public class Box<T>
    {
        public T? Content;
        [NotStored] public Action? Opened;
    }

    public static TheoryData<object> Values() =>
    [
        null!, true, -5, 5u, long.MinValue, 0.1f, 1678305731.25m, "Straße", Mood.Merry, Guid.Parse("00112233-4455-6677-8899-aabbccddeeff"),
        new HashSet<string> { "b", "a" }, new Dictionary<long, string> { [7] = "seven", [3] = "three" },
        new List<Mood> { Mood.Merry }, new string?[] { "x", null },
    ];

    [Theory, MemberData(nameof(Values))]
    public void Values_come_back_with_their_types(object? value)
    {
        var read = StateFormat.Read(StateFormat.Write(value));

        Assert.Equal(value, read);
        // Assert.Equal compares collections by their items, so a list that came back as an array
        // would pass without this line.
        Assert.Equal(value?.GetType(), read?.GetType());
    }

    [Fact]
    public void A_copy_shares_nothing_with_the_original()
    {
        var original = new Box<Notice>
        {
            Content = new("Hello", Mood.Merry, DateTime.UnixEpoch, Priority: 2) { Replies = [new("Hi", Mood.Calm, DateTime.UnixEpoch)] },
            Opened = () => { },
        };

        var copy = StateFormat.Copy(original);
        // If the copy shared this list, its reply would be gone as well.
        original.Content.Replies.Clear();

        // Records compare their lists by reference, so the copy's own list is put in before the
        // rest is compared.
        Assert.Equal(original.Content with { Replies = copy.Content!.Replies }, copy.Content);
        Assert.Equal("Hi", Assert.Single(copy.Content.Replies).Title);
        Assert.Null(copy.Opened);
        Assert.Equal(Plain.Second, StateFormat.Copy(Plain.Second));
    }

    [Fact]
    public void Types_without_a_stored_name_are_refused()
    {
        Assert.Throws<NotSupportedException>(() => StateFormat.Write(new FileInfo("/etc/passwd")));
        var circle = new Box<object>();
        // A box that holds itself would be written without end.
        circle.Content = circle;
        Assert.Throws<NotSupportedException>(() => StateFormat.Write(circle));
    }

    [Fact]
    public void Damaged_bytes_are_always_reported_as_such()
    {
        var good = StateFormat.Write(new Dictionary<string, object?>
        {
            ["a"] = new List<int> { 1, 2 }, ["b"] = new Notice("x", Mood.Calm, DateTime.UnixEpoch),
        });
        // The fixed seed gives the same damage in each run, so a failure can be repeated.
        var random = new Random(1);
        for (var round = 0; round < 3000; round++)
        {
            var bytes = (byte[])good.Clone();
            bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
            if (round % 3 == 0) bytes = bytes[..random.Next(bytes.Length)];
            try
            {
                // Damage may go unnoticed, as when a byte is replaced by its own value. Any
                // exception but InvalidDataException fails the test.
                StateFormat.Read(bytes);
            }
            catch (InvalidDataException)
            {
            }
        }
    }
}
