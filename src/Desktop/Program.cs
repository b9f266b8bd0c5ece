/*
 * Chooses what the program does from its first arguments, and makes the result of the chosen
 * command the exit code. Without arguments it runs the app itself, and what matches no pattern
 * ends in the usage text with code 2. A WindowException from any command becomes a line on the
 * error stream and code 1.
 */
using Moxaris.Content;
using Moxaris.Desktop;
using Moxaris.Desktop.Drive;
using Moxaris.Desktop.Measuring;
using Moxaris.Desktop.Seeding;
using Moxaris.Engine.Files;
using Moxaris.Engine.Windowing;
using Moxaris.LocalServices;

BuildDescription.Register();
// Nobody waits for this, so a failure in it neither stops the command nor shows.
_ = Task.Run(OpenFiles.MakeRoom);
try
{
    // Only the app and the services alone work on the lasting data folder. This has to come before
    // the command, which would otherwise find Folders.Data still pointing there. The folder is
    // removed once the exit code is known, or before the catch below writes its message.
    using var data = args is [] or ["services", ..] ? null : new PassingData();
    return args switch
    {
        ["gallery", .. var rest] => GalleryCommand.Run(rest),
        ["cast", var file, .. var people] => CastCommand.Save(file, people),
        ["wear", var file, .. { Length: > 0 } what] => WearCommand.Save(file, what),
        ["figures", var folder] => FiguresCommand.Save(folder),
        ["seed", .. var rest] => SeedCommand.Run(rest),
        ["services", .. var rest] => Server.RunAsync(["--content", ContentTree.Folder, .. rest]).GetAwaiter().GetResult(),
        ["drive", var file] => Driver.Run(file),
        ["drive", "--undrawn", var file] => Driver.Run(file, draws: false),
        ["bench", .. var names] => Bench.Run(names),
        [] => RunningApp.Run(),
        _ => Explain(),
    };
}
catch (WindowException exception)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

static int Explain()
{
    Console.Error.WriteLine("""
        ./run                                       the app
        ./run gallery [NAME]                        a scene of the gallery
        ./run gallery --sheet FILE.png [NAME ...]   one picture of all scenes, or of these
        ./run cast FILE.png [large|small] [CLIP ...] [NUMBER ...]
                                                    one picture of eight people, or some of them, from all sides
        ./run wear FILE.png BUILD CLIP SECOND BONE GARMENT ...
                                                    one large picture of clothes at a moment of a clip; "male" or "female"
        ./run wear FILE.png LIST.txt                the same for all lines of a list, which say the rest
        ./run figures FOLDER                        the small pictures of the figures that people choose from
        ./bench [NAME]                              how long things take, beside plain baselines
        ./run services                              the local services alone
        ./run drive [--undrawn] FILE                drives the app without a display; undrawn, its pictures are empty
        """);
    return 2;
}
