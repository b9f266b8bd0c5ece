/*
 * Checks the JSON converters for colours and vectors in both directions by handing them straight
 * to Newtonsoft.Json. Damaged colours turn into magenta, while a list that is too short or a null
 * vector throws.
 */
using System.Numerics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Newtonsoft.Json;

namespace Moxaris.Engine.Tests.Json;

public class ConverterTests : EngineTest
{
    private static readonly JsonConverter[] texts = [new JsonColorConverter(), new JsonVector2Converter(), new JsonVector3Converter()];

    [Theory]
    [InlineData("ff0000", "#FF0000FF")]
    [InlineData("#F00", "#FF0000FF")]
    [InlineData("#ff000080", "#FF000080")]
    [InlineData("red", "#FF00FFFF")]
    public void Colours_are_texts(string stored, string written)
    {
        // "#F00" doubles its digits and gets full alpha. "red" is not understood: it becomes
        // magenta and leaves one error in the log.
        var color = JsonConvert.DeserializeObject<Color>($"\"{stored}\"", texts);
        Assert.Equal($"\"{written}\"", JsonConvert.SerializeObject(color, texts));
        Assert.Equal(stored == "red" ? ["Error: Failed to parse color: red"] : [], Log);
    }

    [Fact]
    public void Precise_colours_are_three_numbers()
    {
        var precise = new PreciseColorConverter();
        Assert.Equal("[0.1,0.2,1.0]", JsonConvert.SerializeObject(new Color(0.1f, 0.2f, 1, 0.5f), precise));
        Assert.Equal(new Color(0.1f, 0.2f, 0.3f), JsonConvert.DeserializeObject<Color>("[0.1,0.2,0.3,0.4]", precise));
        // An object is no list of numbers, so it gives magenta. The reader must still skip it
        // whole, or the white behind it would be lost.
        Assert.Equal([new(1, 0, 1), Color.White], JsonConvert.DeserializeObject<Color[]>("[{\"r\":1},[1,1,1]]", precise)!);
        Assert.Throws<JsonSerializationException>(() => JsonConvert.DeserializeObject<Color>("[0.1,0.2]", precise));
    }

    [Fact]
    public void Vectors_are_objects()
    {
        Assert.Equal("{\"x\":1.0,\"y\":2.5,\"z\":-3.0}", JsonConvert.SerializeObject(new Vector3(1, 2.5f, -3), texts));
        // The absent x stays 0 and the unknown w is skipped.
        Assert.Equal(new Vector2(0, 3), JsonConvert.DeserializeObject<Vector2>("{\"y\":3,\"w\":1}", texts));
        Assert.Throws<JsonSerializationException>(() => JsonConvert.DeserializeObject<Vector2>("null", texts));
    }
}
