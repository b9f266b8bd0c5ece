namespace Moxaris.Utils;

/// <summary>An answer that is asked for once, for all who need it. A failure is none: whoever comes after it asks again.</summary>
/// <param name="isAnswer">Tells an answer from one that may be better next time, such as an empty list.</param>
/// <param name="version">Of what the answer is made of, such as the catalogues. Once that is another one, the answer is asked for anew.</param>
public sealed class KeptAnswer<T>(Func<T, bool>? isAnswer = null, Func<int>? version = null)
{
    private Task<T>? answer;
    private int? askedAt;

    public Task<T> Get(Func<Task<T>> ask)
    {
        var current = version?.Invoke();
        if (askedAt != current) Forget();
        askedAt = current;
        if (answer is null or { IsFaulted: true } or { IsCanceled: true } || (answer.IsCompleted && isAnswer?.Invoke(answer.Result) == false)) answer = ask();
        return answer;
    }

    public void Forget() => answer = null;
}

/// <summary>The same for many questions of a kind.</summary>
/// <inheritdoc cref="KeptAnswer{T}"/>
public sealed class KeptAnswers<TKey, T>(Func<T, bool>? isAnswer = null) where TKey : notnull
{
    private readonly Dictionary<TKey, KeptAnswer<T>> answers = [];

    public Task<T> Get(TKey key, Func<Task<T>> ask)
    {
        if (!answers.TryGetValue(key, out var answer)) answers[key] = answer = new(isAnswer);
        return answer.Get(ask);
    }
}
