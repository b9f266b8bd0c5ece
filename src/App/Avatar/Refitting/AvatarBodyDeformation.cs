using System.Numerics;
using Moxaris.Characters;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Knows how everything on the common body moves when that becomes a man's or a woman's.</summary>
public sealed class AvatarBodyDeformation(IUtilityVectorService utilityVectorService)
{
    private const string SourceDeformKey = "source";

    private Dictionary<(string Variation, UtilMeshName Mesh), RbfInterpolation> movements = [];
    private Task? loading;

    /// <summary>Runs once and is joined by all others. It never fails: what can't be had is reported, and missing afterwards.</summary>
    public Task LoadBodyDeformVectorsAsync() => loading ??= InternalLoadBodyDeformVectorsAsync();

    public bool AllSolvesReadyForDeformation(string bodyVariation) => movements.Keys.Any(key => key.Variation == bodyVariation);

    /// <summary>How far each of the places moves, as part of something that this part of the body carries.</summary>
    public Task<Vector3[]> ComputeMeshRefitDeltasForDeformation(Vector3[] places, string bodyVariation, UtilMeshName utilMesh)
    {
        var movement = movements[(bodyVariation, utilMesh)];
        return Task.Run(() => movement.Move(places));
    }

    private async Task InternalLoadBodyDeformVectorsAsync()
    {
        try
        {
            var vectors = await Task.WhenAll(((string[])[SourceDeformKey, .. UnifiedBodyVariation.All]).Select(utilityVectorService.LoadAsync));
            try
            {
                var points = vectors.Select(vector => vector.Item).OfType<UtilityVectorContainer>().ToDictionary(vector => vector.VectorName!);
                // One worker is enough: the others have an app to start.
                if (points.Remove(SourceDeformKey, out var source)) movements = await Task.Run(() => Solve(source, points));
            }
            finally
            {
                foreach (var vector in vectors) vector.Dispose();
            }
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    private static Dictionary<(string, UtilMeshName), RbfInterpolation> Solve(UtilityVectorContainer source, Dictionary<string, UtilityVectorContainer> variations)
    {
        var (from, known, isNew) = (PointsOf(source), AvatarDeformationDataSource.Load(), false);
        foreach (var (name, variation) in variations)
        {
            var to = PointsOf(variation);
            if (known.DataMap.GetValueOrDefault(name) is { WasProcessed: true } data && data.Version == variation.Version && to.Keys.All(mesh => IsSolved(data, mesh))) continue;
            known.DataMap[name] = new()
            {
                Meshes = to.ToDictionary(mesh => mesh.Key, mesh => new DeformDriverData { UniquePoints = mesh.Value, Weights = RbfInterpolation.Solve(from[mesh.Key], mesh.Value) }),
                Version = variation.Version,
                WasProcessed = true,
            };
            isNew = true;
        }
        if (isNew) known.Save();
        return variations.Keys.SelectMany(name => known.DataMap[name].Meshes.Select(mesh => ((name, mesh.Key), new RbfInterpolation(from[mesh.Key], mesh.Value.Weights)))).ToDictionary();

        bool IsSolved(DeformData data, UtilMeshName mesh) => data.Meshes.GetValueOrDefault(mesh)?.Weights.Length == from[mesh].Length + 4;
    }

    private static Dictionary<UtilMeshName, Vector3[]> PointsOf(UtilityVectorContainer vector) =>
        vector.UtilMeshes.ToDictionary(mesh => mesh.UtilityMesh, mesh => mesh.UMeshRegions[0].UniquePoints);
}
