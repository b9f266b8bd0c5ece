/*
 * Puts a JsonFileIOTest on a Node and takes it through reading, writing and reading again. Read
 * stays null until WriteJson has run, and then strictly equals what was written.
 */
using Moxaris.Developer.Tools;

namespace Moxaris.App.Tests.Util;

public sealed class JsonFileTests : AppTest
{
    [Fact]
    public void What_is_written_is_read()
    {
        var test = new Node("Test").Add<JsonFileIOTest>(set => set.written = new()
        {
            RangedIntTest = 7, FloatTest = 0.1f, IntArrayTest = [1, 2, 3, 4, 5], StringListTest = ["a", "\"b\""],
            FogMode = FogKind.Linear, ColorTest = Color.White, Vector3Test = new(1, 2, 3),
        });
        test.ReadFile();
        Assert.Null(test.Read);
        test.WriteJson();
        test.ReadFile();
        Assert.Equivalent(test.written, test.Read, strict: true);
    }
}
