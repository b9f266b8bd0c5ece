/*
 * Times how long the pattern picker of a tee takes to show its first five pictures, once with ten
 * patterns in the account and once with 10,000. Open runs Measure twice on the same account.
 * Measure adds patterns, walks the app to the tee with a script, and then calls Enter for each
 * visit. Enter leaves the step and comes back before its clock starts, so only switching to
 * patterns and waiting for the cells is timed.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DI;
using Moxaris.Components.Ugc.CustomPattern;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.Desktop.Drive;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long somebody who made 10,000 patterns waits for the first of them while a tee is designed.</summary>
internal static class PatternsBench
{
    /// <summary>
    /// PictureSize does two jobs: it is the size of the pictures that Fill makes and the mark by
    /// which IsShown knows them.
    /// </summary>
    private const int Few = 10, Many = 10_000, Visits = 5, FirstCells = 5, PictureSize = 500;

    private const string Surface = "surface-0001-cotton";

    private static readonly string[] toTheTee =
    [
        "restart", "wait SocialFeedsScreen", "open SetUpMyMoxariScreen", "within 15 tap Edit", "within 5 see Outfit", "step 1", "tap Outfit",
        "within 5 tap Shirts", "step 2", "tap CreateNew", "step 2", "tap shirt-0001_template", "step 2", "tap Accept", "step 3", $"tap {Surface}", "step 2",
    ];

    public static Measurement Open()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var driver = new Driver();
        ClosetBench.Do(driver, ClosetBench.SignIn);
        var few = Measure(driver, Few);
        // Patterns add up, so the small account must come first. The second call adds 9,990 to the
        // ten that are there, which makes 10,000.
        var many = Measure(driver, Many - Few);
        return new(many.Next, "the same with ten", few.Next)
        {
            Also = string.Create(CultureInfo.InvariantCulture, $"the first visit after a start: {many.First:F0} ms, with ten {few.First:F0}"),
        };
    }

    /// <summary>The first visit after a start, and the middle one of the next.</summary>
    private static (double First, double Next) Measure(Driver driver, int more)
    {
        Stage.Run(Fill(more));
        // Code is compiled at the first visit, and pictures come to this machine.
        ClosetBench.Do(driver, toTheTee);
        // This visit's time is dropped. The script after it restarts the app, so that the next
        // visit is again the first after a start.
        Enter(driver);
        ClosetBench.Do(driver, toTheTee);
        var visits = Enumerable.Range(0, 1 + Visits).Select(_ => Enter(driver)).ToArray();
        // Six visits were made. The first stands alone, and of the other five, put in order, index
        // 2 is the middle one.
        return (visits[0], visits[1..].Order().ElementAt(Visits / 2));
    }

    private static double Enter(Driver driver)
    {
        // Each visit of the step shows them anew.
        ClosetBench.Do(driver, "tap Back", "step 2", $"tap {Surface}", "step 2");
        var begun = Stopwatch.GetTimestamp();
        // Single throws unless exactly one such view is there, so a script that ended on another
        // screen doesn't pass for a quick visit.
        Scenes.FindAll<StyleCustomizationView>().Single().patternColorToggle
            .SelectOption((int)StyleCustomizationView.CustomizationOption.Pattern, notifyOptionSelected: true, animatedTransition: true);
        ClosetBench.StepUntil(() => Scenes.FindAll<GenericItemPickerCellView>().Count(IsShown) >= FirstCells);
        return Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    }

    /// <summary>
    /// A cell whose view is active but whose picture has another width, or is still missing,
    /// doesn't count yet.
    /// </summary>
    private static bool IsShown(GenericItemPickerCellView cell) => cell is { _initializedView.IsActive: true, thumbnail.Sprite.Texture.Width: PictureSize };

    /// <summary>The latest, which come first, have pictures of their own.</summary>
    private static async Task Fill(int count)
    {
        var (own, user) = (ServiceManager.Need<ICustomPatternService>(), await ServiceManager.Need<AccountService>().GetUserId());
        // These get a name and a record but no picture. With a count of 9,990 there are 9,980 of
        // them, and with ten there are none, so the batch is left out. They are stored before the
        // loop, which makes the ten with pictures the latest.
        var older = Enumerable.Range(0, count - Few).Select(_ => new Pattern { TextureId = CustomPatternNameFactory.CreateNewName(user) }).ToList();
        if (older.Count > 0) await CustomPatternServiceInstaller.MakeRepository().BatchCreateAsync(older);
        for (var i = 0; i < Few; i++)
            await own.CreateOrUpdateCustomPatternAsync(new Texture(PictureSize, PictureSize, new byte[PictureSize * PictureSize * 4]), null, null);
    }
}
