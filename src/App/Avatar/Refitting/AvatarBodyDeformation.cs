/*
 * Works out, for each body variation and each part of the body, an interpolation that carries
 * points of the source body to that variation. Loading fetches the points of all bodies, and Solve
 * turns them into movements on a worker, reusing weights from the data file where they still fit.
 * ComputeMeshRefitDeltasForDeformation then applies one movement to the vertices of a wearable, so
 * loading has to be finished before it is called.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Knows how everything on the common body moves when that becomes a man's or a woman's.</summary>
public sealed class AvatarBodyDeformation(IUtilityVectorService utilityVectorService)
{
    private const string SourceDeformKey = "source";

    /// <summary>
    /// Replaced as a whole once Solve is done, and not changed in place, so a reader has either the
    /// old set or the new one.
    /// </summary>
    private Dictionary<(string Variation, UtilMeshName Mesh), RbfInterpolation> movements = [];
    private readonly KeptAnswer<bool> areAllThere = new(areThere => areThere);

    /// <summary>Runs once and is joined by all others. It never fails: what can't be had is reported, and loaded with the next call.</summary>
    public Task LoadBodyDeformVectorsAsync() => areAllThere.Get(InternalLoadBodyDeformVectorsAsync);

    /// <summary>
    /// One solved part of the body is enough for true. It doesn't promise a movement for a
    /// particular mesh.
    /// </summary>
    public bool AllSolvesReadyForDeformation(string bodyVariation) => movements.Keys.Any(key => key.Variation == bodyVariation);

    /// <summary>How far each of the places moves, as part of something that this part of the body carries.</summary>
    public Task<Vector3[]> ComputeMeshRefitDeltasForDeformation(Vector3[] places, string bodyVariation, UtilMeshName utilMesh)
    {
        // Throws when this pair wasn't solved. The lookup comes before the worker starts, so the
        // computation keeps its movement even if a later load replaces the dictionary.
        var movement = movements[(bodyVariation, utilMesh)];
        return Task.Run(() => movement.Move(places));
    }

    private async Task<bool> InternalLoadBodyDeformVectorsAsync()
    {
        try
        {
            string[] bodies = [SourceDeformKey, .. UnifiedBodyVariation.All];
            var vectors = await Task.WhenAll(bodies.Select(utilityVectorService.LoadAsync));
            try
            {
                // Task.WhenAll keeps the order of its tasks, so each vector meets the name it was
                // asked for. A missing one is logged and the rest go on.
                foreach (var (body, vector) in bodies.Zip(vectors))
                    if (!vector.IsAlive) LogError("couldn't load utility vector for ID " + body);
                var points = vectors.Select(vector => vector.Item).OfType<UtilityVectorContainer>().ToDictionary(vector => vector.VectorName!);
                // One worker is enough: the others have an app to start.
                if (points.Remove(SourceDeformKey, out var source)) movements = await Task.Run(() => Solve(source, points));
                // False when any body is missing, although the movements that could be solved are
                // already in use.
                return vectors.All(vector => vector.IsAlive);
            }
            finally
            {
                // Solve has been awaited by now, so the points aren't released while the worker
                // reads them. This also runs after a failure.
                foreach (var vector in vectors) vector.Dispose();
            }
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }

    private static Dictionary<(string, UtilMeshName), RbfInterpolation> Solve(UtilityVectorContainer source,
        Dictionary<string, UtilityVectorContainer> variations)
    {
        var (from, known, isNew) = (PointsOf(source), AvatarDeformationDataSource.Load(), false);
        var solved = new Dictionary<(string, UtilMeshName), RbfInterpolation>();
        foreach (var (name, variation) in variations)
        {
            try
            {
                var to = PointsOf(variation);
                // Stored weights are reused only if they were processed, come from the same
                // version of the variation and fit each of its meshes. If one mesh fails, the
                // whole variation is solved again.
                if (known.DataMap.GetValueOrDefault(name) is not { WasProcessed: true } data
                    || data.Version != variation.Version || !to.Keys.All(mesh => IsSolved(data, mesh)))
                {
                    known.DataMap[name] = data = new()
                    {
                        Meshes = to.ToDictionary(mesh => mesh.Key,
                            mesh => new DeformDriverData { UniquePoints = mesh.Value, Weights = RbfInterpolation.Solve(from[mesh.Key], mesh.Value) }),
                        Version = variation.Version,
                        WasProcessed = true,
                    };
                    isNew = true;
                }
                // The source must have the mesh too. If it doesn't, the lookup throws and the
                // catch below logs this variation, while the others go on.
                foreach (var mesh in to.Keys) solved[(name, mesh)] = new(from[mesh], data.Meshes[mesh].Weights);
            }
            catch (Exception exception)
            {
                // Clothes still follow the other bodies.
                LogError($"couldn't solve the body variation {name}\n{exception}");
            }
        }
        if (isNew) known.Save();
        return solved;

        // Stored weights must number four more than the source's points: 200 points need 204
        // weights. This also rejects weights from a source whose number of points has changed,
        // which the variation's version wouldn't show.
        bool IsSolved(DeformData data, UtilMeshName mesh) => data.Meshes.GetValueOrDefault(mesh)?.Weights.Length == from[mesh].Length + 4;
    }

    /// <summary>
    /// Only the first region of each mesh counts. A mesh without regions is logged and left out, so
    /// it gets no movement.
    /// </summary>
    private static Dictionary<UtilMeshName, Vector3[]> PointsOf(UtilityVectorContainer vector)
    {
        var points = new Dictionary<UtilMeshName, Vector3[]>();
        foreach (var mesh in vector.UtilMeshes)
        {
            if (mesh.UMeshRegions is [var region, ..]) points[mesh.UtilityMesh] = region.UniquePoints;
            else LogError("did not find any regions under " + mesh.UtilityMesh);
        }
        return points;
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(AvatarBodyDeformation)}] {message}");
}
