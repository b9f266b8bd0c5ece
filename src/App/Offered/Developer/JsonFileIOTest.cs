using System.Numerics;
using Moxaris.Engine.Files;
using Moxaris.Utils;

namespace Moxaris.Developer.Tools;

/// <summary>A bit of everything that files of JSON hold.</summary>
public sealed class MyJsonClass
{
    public int RangedIntTest;
    public float FloatTest;
    public int[] IntArrayTest = new int[5];
    public List<string> StringListTest = [];
    public FogKind FogMode;
    public Color ColorTest;
    public Vector3 Vector3Test;
}

/// <summary>Writes a record to a file of the data folder, and reads it back into another.</summary>
public sealed class JsonFileIOTest : Component
{
    [Authored] public MyJsonClass written = new();

    public MyJsonClass? Read { get; private set; }

    private static string FilePath => Path.Combine(Folders.Data, "Assets/MyJsonClass.json");

    public void WriteJson()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
        JsonFileIO.WriteToFile(FilePath, written);
    }

    public void ReadFile() => Read = JsonFileIO.ReadFromFile<MyJsonClass>(FilePath);
}
