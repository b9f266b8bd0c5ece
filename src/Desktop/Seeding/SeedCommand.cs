using System.Diagnostics;
using Moxaris.Api.Web;
using Moxaris.Content;
using Moxaris.LocalServices;

namespace Moxaris.Desktop.Seeding;

/// <summary>Fills a data folder of the local services by using them as the app does. A reset brings it back.</summary>
public static class SeedCommand
{
    private const string PicturesCommand = "pictures";

    /// <param name="arguments">The folder that keeps the pictures and videos of looks, as they take minutes, and the data folder.</param>
    public static int Run(string[] arguments) => arguments switch
    {
        [PicturesCommand, var pictures, var part, var parts] =>
            Photographer.Run(pictures, Author.All.Where((_, i) => i % int.Parse(parts) == int.Parse(part))),
        [var pictures, var data] => MakeAsync(pictures, data).GetAwaiter().GetResult(),
        _ => 2,
    };

    private static async Task<int> MakeAsync(string pictures, string data)
    {
        Directory.CreateDirectory(pictures);
        var looks = Author.All.SelectMany(author => author.Looks.Select((_, i) => new LookFiles(pictures, author, i))).ToList();
        string[] icons = [.. Designs.All.Select(design => new DesignFile(pictures, design).Icon)];
        if ((looks.Exists(look => look.NeedsFace || look.NeedsVideo) || !icons.All(File.Exists)) && !await TakePictures(pictures)) return 1;
        foreach (var file in Directory.EnumerateFiles(pictures).Except(looks.SelectMany(look => (string[])[look.Face, look.Picture, look.Video])).Except(icons))
            File.Delete(file);

        if (Directory.Exists(data)) Directory.Delete(data, recursive: true);
        var (time, code) = (DateTimeOffset.UtcNow, "");
        await using var services = await Server.StartAsync(new()
        {
            DataFolder = data, ContentFolder = ContentTree.Folder, Seed = "people", Now = () => time, CodeSent = (_, sent) => code = sent,
        });
        Http.Handler = new HostMapHandler(services.Port);
        // The services keep their folder to themselves, and this one is for everybody who has the content.
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(data, (UnixFileMode)Convert.ToInt32("755", 8));
        await new Story(pictures, next => time = next, () => code).Tell();
        return 0;
    }

    /// <summary>Several programs draw more in the same time than one.</summary>
    private static async Task<bool> TakePictures(string folder)
    {
        var parts = Math.Clamp(Environment.ProcessorCount / 2, 1, Author.All.Count);
        var programs = Enumerable.Range(0, parts)
            .Select(part => Process.Start(Environment.ProcessPath!, ["seed", PicturesCommand, folder, $"{part}", $"{parts}"])).ToList();
        await Task.WhenAll(programs.Select(program => program.WaitForExitAsync()));
        return programs.TrueForAll(program => program.ExitCode == 0);
    }
}
