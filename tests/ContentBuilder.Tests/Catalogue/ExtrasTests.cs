/*
 * Writes a content folder with packages that carry an extra object, then loads one package back
 * through the catalogue and checks that the extra came with it, nested values included. Catalogues
 * and the frame loop are static state, so the loop is reset before the test, and both are cleared
 * after it. Loading is awaited by stepping the loop by hand in Until.
 */
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Tests.Catalogue;

public sealed class ExtrasTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public ExtrasTests() => FrameLoop.Reset();

    [Fact]
    public void What_a_package_brings_along_is_loaded_with_it()
    {
        var part = new ContentPart(folder, "static");
        var list = new BonusComponentManager
        {
            Name = "bells_bonus",
            bonusComponents = [new Bell { Tone = 440 }, null, new FallbackBonusComponent { CurrentBonusComponent = new Bell { Tone = 880 } }],
        };
        part.Add(new CharacterPackage { Name = "bells", Extras = [list] }, nameof(AssetContainer));
        // The same list goes into two packages, so the writer also meets an extra that is used
        // more than once.
        part.Add(new CharacterPackage { Name = "cap", Extras = [list] }, nameof(AssetContainer));
        part.Write();

        ContentTypes.Register();
        // Set before the catalogue is loaded, so that content is looked for in this test's own
        // folder.
        AssetCatalogs.Properties["BaseUrl"] = folder;
        var catalogue = AssetCatalogs.LoadAsync(Path.Combine(folder, AssetCatalogs.Platform, "static", "catalog_moxaris.json"), "static");
        Until(() => catalogue.IsCompleted);
        var bells = AssetLoader.Load<AssetContainer>("bells");
        Until(() => bells.IsDone);
        var loaded = Assert.IsType<BonusComponentManager>(Assert.Single(bells.Result!.Extras));
        Assert.Equal(440, Assert.IsType<Bell>(loaded.bonusComponents[0]).Tone);
        // The empty entry must survive as null; dropping it would shift the entries behind it.
        Assert.Null(loaded.bonusComponents[1]);
        Assert.Equal(880, ((Bell)((FallbackBonusComponent)loaded.bonusComponents[2]!).CurrentBonusComponent!).Tone);
    }

    public void Dispose()
    {
        AssetCatalogs.Clear();
        FrameLoop.Reset();
        SynchronizationContext.SetSynchronizationContext(null);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Steps the loop on the test's own thread, since blocking it would hold up whatever waits for
    /// the next frame. The short sleep leaves time for work on other threads.
    /// </summary>
    private static void Until(Func<bool> isReached)
    {
        while (!isReached())
        {
            FrameLoop.Step();
            Thread.Sleep(1);
        }
    }

    public sealed class Bell : BonusComponent
    {
        public float Tone { get; set; }

        public override void Attach(Node avatarTransform) { }
    }
}
