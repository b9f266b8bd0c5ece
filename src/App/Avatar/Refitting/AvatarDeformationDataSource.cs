using System.Numerics;
using Moxaris.Engine.Files;
using Moxaris.Engine.Json;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Solved movements between bodies in a file, which spares later starts the work.</summary>
internal sealed class AvatarDeformationDataSource
{
    private static string DataFilePath => Path.Combine(Folders.Data, "avatar-deformation-data.json");

    /// <summary>By the name of the body that they lead to.</summary>
    [JsonProperty("dataMap", Required = Required.Always)]
    public Dictionary<string, DeformData> DataMap { get; init; } = [];

    /// <summary>Empty when there is no file, or none that can be understood.</summary>
    public static AvatarDeformationDataSource Load()
    {
        try
        {
            return JsonFileIO.ReadFromFile<AvatarDeformationDataSource>(DataFilePath) ?? new();
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[AvatarDeformationDataSource] failed to load cached deform data\n{exception}");
            return new();
        }
    }

    public void Save()
    {
        try
        {
            SafeFile.Write(DataFilePath, JsonConvert.SerializeObject(this));
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[AvatarDeformationDataSource] failed to save deform data\n{exception}");
        }
    }
}

internal sealed class DeformData
{
    [JsonProperty("meshDeformDriverDataMap", Required = Required.Always)]
    public Dictionary<UtilMeshName, DeformDriverData> Meshes { get; init; } = [];

    [JsonProperty("wasProcessed")]
    public bool WasProcessed { get; init; }

    /// <summary>That of the points from which it was solved.</summary>
    [JsonProperty("version")]
    public string? Version { get; init; }
}

internal sealed class DeformDriverData
{
    [JsonProperty("uniquePoints", ItemConverterType = typeof(JsonVector3Converter))]
    public Vector3[] UniquePoints { get; init; } = [];

    [JsonIgnore]
    public Vector3[] Weights { get; init; } = [];

    [JsonProperty("_serializableWeightMatrix", Required = Required.Always)]
    private float[][] WeightMatrix
    {
        get => [.. Weights.Select(weight => (float[])[weight.X, weight.Y, weight.Z])];
        init => Weights = [.. value.Select(row => new Vector3(row))];
    }
}
