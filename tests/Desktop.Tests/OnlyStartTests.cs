/*
 * Checks that a folder has one holder at a time: a second claim gets null but calls the first
 * one's listener, and the folder is free once the first is disposed.
 */
namespace Moxaris.Desktop.Tests;

public class OnlyStartTests
{
    [Fact]
    public async Task A_second_start_calls_the_first_and_takes_the_folder_once_that_has_ended()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        var calls = new SemaphoreSlim(0);
        using (var first = OnlyStart.Claim(folder))
        {
            _ = first!.ListenAsync(() => calls.Release());
            // Twice, as the first must go on listening after a call.
            for (var start = 0; start < 2; start++)
            {
                Assert.Null(OnlyStart.Claim(folder));
                Assert.True(await calls.WaitAsync(TimeSpan.FromSeconds(30), TestContext.Current.CancellationToken));
            }
        }
        using var next = OnlyStart.Claim(folder);
        Assert.NotNull(next);
        Directory.Delete(folder, recursive: true);
    }
}
