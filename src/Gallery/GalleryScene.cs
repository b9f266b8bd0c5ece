using System.Text.RegularExpressions;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>
/// Shows one visual part with real data. A class that derives from it is in the gallery by that alone; its name gives
/// the scene's, "TextSizesScene" being "text-sizes".
/// </summary>
public abstract partial class GalleryScene
{
    /// <summary>All scenes, by name.</summary>
    public static IReadOnlyList<GalleryScene> All { get; } =
        [.. typeof(GalleryScene).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(GalleryScene)) && !type.IsAbstract)
            .Select(type => (GalleryScene)Activator.CreateInstance(type)!)
            .OrderBy(scene => scene.Name, StringComparer.Ordinal)];

    public string Name => WordStart().Replace(GetType().Name.Replace("Scene", ""), "-$0").ToLowerInvariant();

    /// <summary>How long it runs before its picture is taken.</summary>
    public virtual float PictureAfter => 0.6f;

    /// <summary>
    /// What one can do in it, a command of the driver a line. The tests do it all; whoever opens the scene does the next
    /// step by a press on the upper edge of the window.
    /// </summary>
    public virtual string Steps => "";

    /// <summary>It asks the local services for something: they run beside it.</summary>
    public virtual bool NeedsServices => false;

    /// <summary>Ends when everything that the scene shows is there. Its failure is reported.</summary>
    public Task Loading
    {
        get;
        protected set
        {
            field = value;
            value.Forget();
        }
    } = Task.CompletedTask;

    public static GalleryScene? Find(string name) => All.FirstOrDefault(scene => scene.Name == name);

    /// <summary>Builds the scene into a canvas that fills the phone. Solid things go into the world beside it.</summary>
    public abstract void Build(Canvas canvas);

    /// <summary>Replaces what runs by this scene, from the next frame on.</summary>
    public void Open()
    {
        CrashReporter.AddLogger(new ConsoleReports());
        Scenes.Define(0, Name, () => Build(Canvas.Make("Gallery")));
        Scenes.LoadAsync(0);
    }

    [GeneratedRegex("(?<!^)[A-Z]")]
    private static partial Regex WordStart();
}
