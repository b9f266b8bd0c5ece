/*
 * Checks the patterns that people make themselves: how they are listed, which scale they are
 * given, and what happens when one is deleted. Add keeps a small pattern with the usual settings,
 * and ScaleOf asks the service for its scale, with the cache of the design and the usual pattern
 * at hand.
 */
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

public sealed class OwnPatternsTests : AppTest
{
    private readonly CustomPatternLocalLoaderService own = new(new());
    private readonly PatternCache adjusted = new();
    private readonly Pattern usual = new() { Scale = 2 };

    [Fact]
    public void A_pattern_is_as_it_was_last_adjusted_on_the_design_or_else_where_it_is_kept()
    {
        var (first, second) = (Add(), Add());
        Assert.Equal([second, first], Run(own.GetNewestFirstAsync()));
        Run(own.CreateOrUpdateCustomPatternAsync(new Texture(2, 2), new() { Scale = 5 }, first));
        // The first was kept anew with 5, the second was added with the usual 2, and "dots" is not
        // among the own ones, so it gets the usual 2.
        Assert.Equal((5, 2, 2), (ScaleOf(first), ScaleOf(second), ScaleOf("dots")));

        // The design now has 7 for the first, which goes before the 5 that is kept. The usual
        // pattern must not change through any of this.
        adjusted.CachePattern(new() { TextureId = first, Scale = 7 });
        Assert.Equal(7, ScaleOf(first));
        Assert.Equal(2, usual.Scale);
    }

    [Fact]
    public void Whoever_deletes_a_pattern_hears_when_it_stays_and_can_try_again()
    {
        var (id, deleted, busy) = (Add(), 0, new Area(Canvas.Make("Editor").Node, StyleSheet.Light).BusySpinner());
        Run(own.DeleteAsync(id, busy, () => deleted++, () => true));
        Assert.Equal((1, null), (deleted, Scenes.Find("PassingNotice")));
        // The pattern is already gone, so deleting fails: the count stays at 1 and a notice shows.
        Run(own.DeleteAsync(id, busy, () => deleted++, () => true));
        Assert.Equal(1, deleted);
        Assert.NotNull(Scenes.Find("PassingNotice"));
    }

    private string Add() => Run(own.AddAsync(new Texture(2, 2), usual))!.TextureId!;

    private float ScaleOf(string id) => Run(own.GetAdjustedAsync(id, adjusted, usual))!.Scale;
}
