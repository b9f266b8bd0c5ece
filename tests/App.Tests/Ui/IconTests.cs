/*
 * Loads the template of every configured screen and every PopupLayout value, since an icon name
 * that doesn't exist makes the building of a template throw.
 */
using Moxaris.Engine.Resources;
using Moxaris.Screens;
using Moxaris.UI.Bars;

namespace Moxaris.App.Tests.Ui;

public class IconTests : AppTest
{
    [Fact]
    public void All_icons_of_screens_bars_and_popups_exist()
    {
        // Shows first that a wrong symbol does throw, without which the loads below would prove
        // little.
        Assert.Throws<ArgumentException>(() => new Node("icon").Add<Icon>().Symbol = "no such icon");

        // A template that names another such icon can't be built.
        MainBars.AddBars(Canvas.Make("Screens"));
        PopupTemplates.Register();
        var screens = AppScreens.MakeConfig().Configs.Select(screen => "Screens/" + screen.screenName);
        var popups = Enum.GetNames<PopupLayout>().Select(layout => PopupBuilder.PopupsPath + PopupBuilder.PopupsPrefix + layout);
        Assert.All(screens.Concat(popups), path => Assert.NotNull(BuiltInResources.Load<Node>(path)));
    }
}
