using System.Diagnostics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Species;

if (args is not ["build", var output])
{
    Console.Error.WriteLine("Usage: ContentBuilder build FOLDER");
    return 2;
}
var watch = Stopwatch.StartNew();
var folder = Directory.CreateDirectory(Path.Combine(output, "StandaloneLinux64", "static")).FullName;
PackageFile.Write(Path.Combine(folder, "unified.package"), UnifiedSpecies.Build());
Console.WriteLine($"The content is made ({watch.Elapsed.TotalSeconds:0.0} s).");
return 0;
