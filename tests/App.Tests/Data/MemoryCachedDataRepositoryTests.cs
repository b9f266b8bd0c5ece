/*
 * Checks that a caching repository in front of a source answers from whole reads and stays right
 * when that source writes, refuses, fails or answers late. Each test sets the switches of the
 * nested Source, calls the repository through Run and compares the answer with what the source
 * holds, how often it was read and what was reported. Both sides take a record's first letter as
 * its id, so "apple" is "a".
 */
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.DataRepositoryFramework.Caching;

namespace Moxaris.App.Tests.Data;

public class MemoryCachedDataRepositoryTests : AppTest
{
    private readonly Source source = new();
    private readonly MemoryCachedDataRepository<string> repository;

    public MemoryCachedDataRepositoryTests() => repository = new(source, record => record[..1]);

    /// <summary>Records whose first letter is their id.</summary>
    private sealed class Source : IDataRepository<string>
    {
        public DataRepositoryMemoryCache<string> Records { get; } = new(record => record[..1]);

        public int Reads { get; private set; }

        public bool Refuses { get; set; }

        public bool Fails { get; set; }

        public Task Answers { get; set; } = Task.CompletedTask;

        public Task<int> GetCountAsync() => throw new NotSupportedException();

        public Task<List<string>> GetIdsAsync() => throw new NotSupportedException();

        public async Task<List<string>> GetAllAsync()
        {
            Reads++;
            if (Fails) throw new IOException("gone");
            // Taken before the wait: what a test caches while Answers is pending comes after this
            // look at Records.
            var records = Records.GetRecords;
            await Answers;
            return records;
        }

        public Task<string?> GetByIdAsync(string id) => Task.FromResult(Records.TryGetRecord(id, out var record) ? record : null);

        public Task<string?> CreateAsync(string record)
        {
            Records.CacheRecord(record);
            return Task.FromResult<string?>(record);
        }

        public Task<List<string>?> BatchCreateAsync(List<string> records) => throw new IOException("gone");

        public Task<string?> UpdateAsync(string record) => CreateAsync(record);

        public Task<List<string>?> BatchUpdateAsync(List<string> records) => throw new NotSupportedException();

        /// <summary>
        /// Goes through the batch, so Refuses holds for single deletions too.
        /// </summary>
        public Task<bool> DeleteAsync(string id) => BatchDeleteAsync([id]);

        public Task<bool> BatchDeleteAsync(List<string> ids)
        {
            if (Refuses) return Task.FromResult(false);
            Records.BatchDeleteRecords(ids);
            return Task.FromResult(true);
        }

        public Task<bool> DeleteAllAsync() => throw new NotSupportedException();
    }

    [Fact]
    public void A_whole_read_finds_what_the_source_has_also_after_a_single_write()
    {
        source.Records.BatchCacheRecords(["apple", "bread"]);

        // This write comes before any whole read. The cache must not take "cake" for all there is:
        // the count has to be 3, had from the one GetAllAsync that Reads counts, as the source's
        // own GetCountAsync throws.
        Run(repository.CreateAsync("cake"));

        Assert.Equal(3, Run(repository.GetCountAsync()));
        Assert.Equal(["apple", "bread", "cake"], Run(repository.GetAllAsync()).Order());
        Assert.Equal("bread", Run(repository.GetByIdAsync("b")));
        Assert.Equal(1, source.Reads);
    }

    [Fact]
    public void What_is_forgotten_during_a_read_is_asked_for_again()
    {
        var answer = new TaskCompletionSource();
        source.Records.CacheRecord("apple");
        source.Answers = answer.Task;
        var reading = repository.GetAllAsync();
        // Added while the first read still waits, just before the cache is cleared. The repository
        // must drop that read and ask again; the second one doesn't wait, since answer stays
        // completed.
        source.Records.CacheRecord("bread");
        repository.ClearCache();
        answer.SetResult();
        Assert.Equal(["apple", "bread"], Run(reading));
    }

    [Fact]
    public void A_refused_deletion_keeps_the_record()
    {
        source.Records.BatchCacheRecords(["apple", "bread"]);
        source.Refuses = true;
        Assert.False(Run(repository.DeleteAsync("a")));
        Assert.Equal(["a", "b"], Run(repository.GetIdsAsync()));

        source.Refuses = false;
        // The source's DeleteAllAsync throws, so true can only come by way of BatchDeleteAsync.
        Assert.True(Run(repository.DeleteAllAsync()));
        Assert.Empty(Run(repository.GetIdsAsync()));
    }

    [Fact]
    public void The_first_record_is_found_although_the_source_could_not_be_asked_before()
    {
        Assert.Empty(Run(repository.GetAllAsync()));
        source.Fails = true;
        // Had the empty answer above been kept as the whole content, the source wouldn't be asked
        // here and its failure would stay unnoticed.
        Assert.Empty(Run(repository.GetAllAsync()));
        Assert.True(repository.IsOutOfReach);

        source.Fails = false;
        Run(repository.CreateAsync("apple"));
        Assert.Equal(["apple"], Run(repository.GetAllAsync()));
        Assert.False(repository.IsOutOfReach);
    }

    [Fact]
    public void Failures_are_reported_and_answer_nothing()
    {
        source.Fails = true;
        Assert.Empty(Run(repository.GetAllAsync()));
        Assert.Null(Run(repository.BatchCreateAsync(["apple"])));
        Assert.False(Run(repository.DeleteAllAsync()));
        // One report each for the read, the batch and the deletion of all, which fails with the
        // same "gone" as a read.
        Assert.Equal(["exception gone", "exception gone", "exception gone"], Reports);

        source.Fails = false;
        source.Records.CacheRecord("apple");
        Assert.Single(Run(repository.GetAllAsync()));
    }
}
