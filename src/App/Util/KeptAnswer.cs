namespace Moxaris.Utils;

/// <summary>An answer that is asked for once, for all who need it. A failure is none: whoever comes after it asks again.</summary>
/// <param name="isAnswer">Tells an answer from one that may be better next time, such as an empty list.</param>
public sealed class KeptAnswer<T>(Func<T, bool>? isAnswer = null)
{
    private Task<T>? answer;

    public Task<T> Get(Func<Task<T>> ask)
    {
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
