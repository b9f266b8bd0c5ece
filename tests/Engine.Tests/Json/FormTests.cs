/*
 * Checks the ready-made serializer settings in JsonForms on small private types. Record has
 * attributes that DeviceFile passes over and WithoutNulls follows; Menu has initial values that
 * show what a lenient read leaves alone.
 */
using System.Numerics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Newtonsoft.Json;

namespace Moxaris.Engine.Tests.Json;

public class FormTests
{
    private enum Kind { Plain, Woven }

    private sealed class Record
    {
        [JsonProperty("remote_url")] public string? Url = null;
        [JsonProperty("kind")] public Kind Kind = Kind.Woven;
        [JsonProperty("tint"), JsonConverter(typeof(JsonColorConverter))] public Color Tint = new(1, 0.5f, 0, 0.25f);
        [JsonProperty("offset"), JsonConverter(typeof(JsonVector2Converter))] public Vector2 Offset = new(1, 0.1f);
    }

    private sealed class Menu
    {
        public int Size = 3;
        public Kind Kind { get; set; }
        public Dictionary<Kind, bool> Switches = new() { [Kind.Plain] = true, [Kind.Woven] = true };
        public string Name = "new";
    }

    [Fact]
    public void Device_files_use_the_names_of_the_code()
    {
        const string Text = """{"Url":"","Kind":1,"Tint":{"r":1.0,"g":0.5,"b":0.0,"a":0.25},"Offset":{"x":1.0,"y":0.1}}""";
        // DeviceFile ignores the JSON names and converters of the attributes, writes enums as
        // numbers and turns a null text into an empty one.
        Assert.Equal(Text, JsonConvert.SerializeObject(new Record(), JsonForms.DeviceFile));

        // The alpha is changed to 0.75 because the initial value is 0.25, which would hide a tint
        // that was never read.
        var read = JsonConvert.DeserializeObject<Record>(Text.Replace("0.25", "0.75"), JsonForms.DeviceFile)!;
        Assert.Equal((new Color(1, 0.5f, 0, 0.75f), new Vector2(1, 0.1f)), (read.Tint, read.Offset));
    }

    [Fact]
    public void Absent_values_are_left_out_where_asked() =>
        Assert.Equal("""{"kind":"Woven","tint":"#FF800040","offset":{"x":1.0,"y":0.1}}""", JsonConvert.SerializeObject(new Record(), JsonForms.WithoutNulls));

    [Fact]
    public void A_lenient_read_loses_only_what_is_damaged()
    {
        // "many" is no number, so Size keeps its 3. "Gone" is no Kind, so only that entry is
        // dropped. Plain is absent from the text and keeps its true, since the entries go into the
        // existing dictionary.
        var menu = JsonConvert.DeserializeObject<Menu>("""{"Size": "many", "Kind": "Woven", "Switches": {"Woven": false, "Gone": true}, "Name": "old"}""", JsonForms.Lenient)!;
        Assert.Equal((3, Kind.Woven, "old"), (menu.Size, menu.Kind, menu.Name));
        Assert.Equal((true, false), (menu.Switches[Kind.Plain], menu.Switches[Kind.Woven]));
    }
}
