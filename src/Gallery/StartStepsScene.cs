/*
 * Starts the services one by one without the app, from signing in to an avatar that greets its
 * owner. Build adds a chain of initializers to one node, and their dependencies, not the order
 * they are added in, say who waits for whom: login, catalogues and bodies come before the avatars,
 * and the avatars before Greeting. Ask builds the login form that the first of them works with.
 * Greeting, as the last, can rely on the services that the others have set up.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Services.Configs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>
/// A scene that starts without the app, step by step: somebody signs in, the content comes, and then their avatar stands there in the
/// colours that they mixed.
/// </summary>
public sealed class StartStepsScene : GalleryScene
{
    public override bool NeedsServices => true;

    public override string Steps => """
        see Status Enter phone number
        tap Input
        type +1 (771) 555-8300
        tap Submit
        see Status Enter SMS code
        tap Input
        code
        tap Submit
        gone Login
        within 10 see Hello
        step 1
        """;

    public override void Build(Canvas canvas)
    {
        var place = AvatarStage.Build(canvas, 1.02f, 2.6f);
        var steps = new Node("Steps");
        var login = steps.Add<UserLoginInitializer>(set =>
            (set.loginInterface, set.accountServiceConfig, set.environment) = (Ask(canvas), AppSettings.AccountService, BackendEnvironment.Prod));
        // Both registrations are done before Build returns and aren't part of the chain, so no
        // initializer names them as a dependency.
        AvatarResources.Register();
        ContentTypes.Register();
        var catalogues = steps.Add<AddressablesCatalogInitializer>(set => set.contentTypes.Add("library"));
        var bodies = steps.Add<BodyContextInitializer>(set => set.bodyContextTemplate = new("Bodies", _ => { }));
        // What is built into the program counts beside the catalogues.
        var builtIn = new BuiltinAssetsAsset();
        // Takes the three earlier steps as its dependencies. A step that is left out of such a
        // list isn't waited for.
        var avatars = steps.Add<AvatarsContextInitializer>(set => (set.builtinAssets, set.dependencies) = (builtIn, [login, catalogues, bodies]));
        steps.Add<Greeting>(set => (set.Canvas, set.Place, set.dependencies) = (canvas, place, [avatars]));
    }

    /// <summary>
    /// Builds the form and binds its parts to the login interface. The page hangs under the "Login"
    /// node that carries the interface, so the whole form goes with that one node, as "gone Login"
    /// in Steps expects.
    /// </summary>
    private static SimpleUserLoginInterface Ask(Canvas canvas)
    {
        var whole = new Area(canvas.Node, StyleSheet.Light).Free("Login");
        whole.Rect.Fill();
        var page = Area.Page(whole.Node, StyleSheet.Light, 16);
        page.Push();
        // The status starts empty, as its text comes from the login: first the phone number is
        // asked for, then the code, with the same field and button.
        var (status, field, button) = (page.Label("Status", "", StyleSheet.Headline), page.Field("Input", ""), page.MainButton("Submit", "Go on"));
        page.Push();
        return whole.Node.Add<SimpleUserLoginInterface>(set =>
            (set.status, set.inputField, set.inputFieldPlaceholder, set.submitButton) = (status, field, (Text)field.Placeholder!, button));
    }

    /// <summary>The last step.</summary>
    private sealed class Greeting : Initializer
    {
        public Canvas Canvas { get; set; } = null!;

        public Node Place { get; set; } = null!;

        /// <summary>
        /// Runs once the avatars are ready, and through them the login, so the account service is
        /// there to be asked for. The avatar is made before the label is added, and "Hello"
        /// therefore tells Steps that the avatar has come as well.
        /// </summary>
        protected override async Task InitializeAsync()
        {
            var account = ServiceManager.Need<IAccountService>();
            var avatar = await new AvatarService(account).GetAvatarDefinitionAsync();
            await AvatarsFactory.CreateUnifiedMoxariAsync(avatar!.SerializeDefinition(), Place);
            var page = Area.Overlay(Canvas.Node, StyleSheet.Light);
            page.Label("Hello", $"Hello, {await account.GetUsername()}", StyleSheet.Headline, align: HorizontalAlign.Center);
        }
    }
}
