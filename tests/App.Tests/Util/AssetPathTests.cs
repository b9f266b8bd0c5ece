/*
 * Checks how project paths become resource paths, and how resources are registered, loaded by path
 * and type, and unloaded.
 */
using Moxaris.Engine.Resources;

namespace Moxaris.App.Tests.Util;

public class AssetPathTests : AppTest
{
    /// <summary>
    /// The result is what follows a folder whose name ends in "Resources", in any letter case,
    /// without the last extension: "a.b.c" gives "a.b".
    /// </summary>
    [Theory]
    [InlineData("Assets/UI/Resources/Screens/Home.asset", "Screens/Home")]
    [InlineData("assets/ui/resources/a.b.c", "a.b")]
    [InlineData("Assets/MyResources/x.png", "x")]
    [InlineData("Assets/UI/Home.asset", "")]
    [InlineData(null, "")]
    public void Project_paths_lead_to_resources(string? projectPath, string expected) =>
        Assert.Equal(expected, AssetPath.ConvertToResourcesPath(projectPath));

    [Fact]
    public void A_resource_is_found_by_path_and_type()
    {
        BuiltInResources.Add("Test/Thing", () => new Texture(2, 2));
        // One path can hold several resources, told apart by type.
        BuiltInResources.Add("Test/Thing", new Template("Thing", node => node.Add<PersistAcrossScenes>()));

        var texture = AssetPath.Load<Texture>("Assets/Resources/test/thing.png")!;
        Assert.Same(texture, BuiltInResources.Load<Texture>("Test/Thing"));
        Assert.Equal("Thing", AssetPath.Load<PersistAcrossScenes>("Assets/Resources/Test/Thing.asset")!.Node.Name);
        Assert.Null(BuiltInResources.Load<Sprite>("Test/Thing"));

        // Unloading drops the kept texture, so the next load makes a new one.
        BuiltInResources.Unload(texture);
        Step();
        Assert.NotSame(texture, BuiltInResources.Load<Texture>("Test/Thing"));
    }
}
