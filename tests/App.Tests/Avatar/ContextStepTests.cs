/*
 * Builds the avatar context from initializer components alone and makes an avatar with it, once
 * signed in and once not. Only the last step is awaited, so it has to bring the body and catalogue
 * steps with it through its dependencies.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

/// <summary>A scene that starts without the app.</summary>
public sealed class ContextStepTests() : SignedInTest(ContentTree.Folder, "full")
{
    [Theory]
    [InlineData(false), InlineData(true)]
    public void Avatars_live_there_with_the_colours_of_whoever_is_signed_in(bool isSignedIn)
    {
        if (isSignedIn) Run(SignIn("+17715558300"));
        // Cleared so that the avatar can only come from the context that the initializer makes.
        DefaultAvatarsContext.Instance = null;
        ContentTypes.Register();
        AvatarResources.Register();
        var body = new Node("Body").Add<BodyContextInitializer>(step => step.bodyContextTemplate = new("Bodies", _ => { }));
        var catalogues = new Node("Catalogues").Add<AddressablesCatalogInitializer>();
        var context = new Node("Avatars").Add<AvatarsContextInitializer>(step => step.dependencies.AddRange([body, catalogues]));
        Run(context.WaitUntilInitializedAsync());

        var own = Run(CustomHairColorServiceInstaller.MakeRepository().GetIdsAsync());
        // Without this the loop below could pass with no colours at all for somebody signed in.
        Assert.Equal(isSignedIn, own.Count > 0);
        var person = Run(AvatarsFactory.CreateUnifiedMoxariAsync(AvatarExtensions.DefaultDefinition().SerializeDefinition()))!;
        Assert.NotNull(person.Moxari.Renderer);
        foreach (var id in own)
        {
            using var color = Run(DefaultAvatarsContext.Instance!.MaterialLoader.LoadAsync(id, "Hair", AssetLod.Mid));
            // An own colour has to go through the context's usual loader and arrive on the custom
            // hair shader.
            Assert.Equal("Custom/Hair", color.Item!.Material!.Shader.Name);
        }
        person.Dispose();
    }
}
