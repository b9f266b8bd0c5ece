using Moxaris.CustomWearables.Model;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.CustomWearables;

public class DocumentTests
{
    /// <summary>Stored libraries keep styles by these numbers.</summary>
    [Fact]
    public void Equal_styles_have_the_id_that_they_always_had()
    {
        Assert.Equal("679982715", new Style().Id);
        Assert.Equal(2100637102, new Pattern().ComputeHash());
        Assert.Equal("1437768644", new Style { Pattern = new() { TextureRemoteUrl = "elsewhere" } }.Id);
    }

    [Fact]
    public void A_design_is_stored_in_its_fixed_form()
    {
        const string Text = """
            {"JsonVersion":"1-0-0","TemplateId":"shirt0001_template","Tags":null,"SplitElements":[{"MaterialVersion":"1-0-0","ElementId":"shirt0001_lock01","Regions":[{"RegionNumber":1,"Style":{"MaterialVersion":"1-0-0","Color":"#FF8000FF","SurfaceTextureName":"","SurfaceScale":1.0,"Pattern":{"TextureRemoteUrl":"","PatternType":1,"TextureName":"dots","Scale":1.0,"Offset":{"x":0.5,"y":0.0},"Rotation":0.0,"Hue":0.0,"Saturation":1.0,"Gain":1.0,"DuoContrast":0.0,"DuoColor1":"#000000FF","DuoColor2":"#000000FF"}}}],"UseDefaultColors":false,"ProjectedTextures":null}]}
            """;
        Assert.Equal(Text, JsonConvert.SerializeObject(JsonConvert.DeserializeObject<Wearable>(Text)));
        Assert.Throws<JsonSerializationException>(() => JsonConvert.DeserializeObject<Wearable>("""{"JsonVersion":"1-0-0","TemplateId":"shirt"}"""));
    }
}
