using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.ContentBuilder.Fitting;
using Moxaris.ContentBuilder.Movement;
using Moxaris.ContentBuilder.Scenes;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Files;
using Moxaris.Engine.Video;

if (args is ["fit", .. var names]) return FitCommand.Run(names);
if (args is not ["build", var output, .. var only])
{
    Console.Error.WriteLine("""
        Usage: ContentBuilder build FOLDER [NAME ...]
        With names, only wearables and templates that contain one are made anew; the others stay as they are.
        """);
    return 2;
}
// Pieces wait for each other inside of loops that run side by side, and the pool adds threads for those that wait only slowly.
ThreadPool.SetMinThreads(8 * Environment.ProcessorCount, 1);
Progress.Told = percent => Console.WriteLine($"{percent} %");
// It needs nothing of the rest. The usual folder belongs to the app, which deletes unfinished videos there.
Folders.Data = Path.Combine(output, "videos");
var aurora = Task.Run(() => Aurora.WriteTo(Path.Combine(output, "videos", "northernLights.mp4")));
var rows = new ContentRows();
var parts = ((string[])["static", "generative", "looks", "library"]).ToDictionary(kind => kind, kind => new ContentPart(output, kind));
var body = BodyMesh.Build();
var surface = new BodySurface(body);
var wardrobe = StaticContent.AddTo(parts["static"], rows, body, surface, only);
GenerativeContent.AddTo(parts["generative"], rows, surface, wardrobe, only);
LibraryContent.AddTo(parts["library"], rows);
parts["looks"].Add(Idles.Controller);
foreach (var clip in Clips.All()) parts["looks"].Add(clip);
AnimationContent.AddTo(parts["looks"], rows, wardrobe);
ScenesContent.AddTo(parts["looks"], rows);
try
{
    await aurora;
}
catch (VideoException exception)
{
    // The scene shows its first picture then.
    Console.Error.WriteLine(exception.Message);
}
foreach (var part in parts.Values) part.Write(keepsOthers: only.Length > 0);
if (only.Length == 0) rows.Write(output);
Console.WriteLine("100 %");
return 0;
