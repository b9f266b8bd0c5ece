/*
 * Shows ExampleScreen through a screen service of its own, which is initialized and registered
 * before the transition. The prepare callback sets the name that the greeting will use.
 */
using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Gallery;

public sealed class ExampleScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var screens = new ScreenService(new(new() { Configs = [AppScreens.Add<ExampleScreen>()] }, canvas, null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        screens.TransitionTo<ExampleScreen>(prepare: screen => screen.Person = "Robin").Forget();
    }
}
