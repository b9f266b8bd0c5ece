using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Utils;

public static class ModelUtils
{
    /// <summary>Colours and offsets nearer than this are the same one.</summary>
    private const float SquaredTolerance = 1e-10f;

    /// <summary>Null and "" are the same.</summary>
    public static bool AreEqual(string? a, string? b) => (a ?? "") == (b ?? "");

    public static bool AreEqual(Color a, Color b) => Vector4.DistanceSquared(a.ToVector4(), b.ToVector4()) < SquaredTolerance;

    public static bool AreEqual(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SquaredTolerance;

    /// <summary>The same models in the same order. Null and an empty list are the same.</summary>
    public static bool AreEqual(IReadOnlyCollection<IModel>? a, IReadOnlyCollection<IModel>? b) => (a ?? []).SequenceEqual(b ?? [], ModelComparer.Instance);

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] IReadOnlyCollection<T>? collection) => collection is not { Count: > 0 };

    public static int ComputeModelsCollectionHash(IEnumerable<IModel?>? models) =>
        HashingUtils.GetCombinedHashCode(models?.Select(model => model?.ComputeHash()));

    public static int ComputeModelsCombinedHash(params IModel?[] models) => ComputeModelsCollectionHash(models);
}

/// <summary>Compares what people see.</summary>
public sealed class ModelComparer : IEqualityComparer<IModel>
{
    public static readonly ModelComparer Instance = new();

    public bool Equals(IModel? x, IModel? y) => x == null ? y == null : x.IsEquivalentTo(y);

    public int GetHashCode(IModel model) => model.ComputeHash();
}
