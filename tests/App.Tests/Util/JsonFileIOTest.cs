/*
 * Checks that JsonFileIO reads back what it wrote, using a private class that mixes numbers,
 * collections, an enum, a colour and a vector.
 */
using System.Numerics;
using Moxaris.Engine.Files;

namespace Moxaris.App.Tests.Util;

public sealed class JsonFileIOTest : AppTest
{
    /// <summary>
    /// The quotes inside "b" must survive escaping, and 0.1f has no exact binary form, so its text
    /// needs enough digits to give the same float again.
    /// </summary>
    private readonly MyJsonClass written = new()
    {
        RangedIntTest = 7, FloatTest = 0.1f, IntArrayTest = [1, 2, 3, 4, 5], StringListTest = ["a", "\"b\""],
        FogMode = FogKind.Linear, ColorTest = Color.White, Vector3Test = new(1, 2, 3),
    };

    private static string FilePath => Path.Combine(Folders.Data, "MyJsonClass.json");

    private sealed class MyJsonClass
    {
        public int RangedIntTest;
        public float FloatTest;
        public int[] IntArrayTest = [];
        public List<string> StringListTest = [];
        public FogKind FogMode;
        public Color ColorTest;
        public Vector3 Vector3Test;
    }

    [Fact]
    public void What_is_written_is_read()
    {
        // A file that doesn't exist yet is read as null and doesn't throw.
        Assert.Null(ReadFile());
        WriteJson();
        Assert.Equivalent(written, ReadFile(), strict: true);
    }

    private static MyJsonClass? ReadFile() => JsonFileIO.ReadFromFile<MyJsonClass>(FilePath);

    private void WriteJson() => JsonFileIO.WriteToFile(FilePath, written);
}
