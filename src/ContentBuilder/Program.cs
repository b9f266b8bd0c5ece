using System.Diagnostics;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.ContentBuilder.Movement;

if (args is not ["build", var output])
{
    Console.Error.WriteLine("Usage: ContentBuilder build FOLDER");
    return 2;
}
var watch = Stopwatch.StartNew();
<<<<<<< HEAD
var folder = Path.Combine(output, "StandaloneLinux64", "static");
// What an earlier build made may have another name by now.
if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
Directory.CreateDirectory(folder);
var body = BodyMesh.Build();
var species = UnifiedSpecies.Build(body);
CharacterPackage[] packages = [species, .. WardrobeContent.Build(body)];
Parallel.ForEach(packages, package => PackageFile.Write(Path.Combine(folder, package.Name + ".package"), package));
Parallel.ForEach(packages.SelectMany(package => package.Textures).DistinctBy(texture => texture.Name),
    texture => File.WriteAllBytes(Path.Combine(folder, texture.Name + ".png"), ImageCodec.EncodePng(texture)));
foreach (var clip in Clips.All())
{
    using var file = File.Create(Path.Combine(folder, clip.Name + ".clip"));
    ClipFile.Write(clip, file);
}
=======
var rows = new ContentRows();
var parts = ((string[])["static", "generative", "looks", "library"]).ToDictionary(kind => kind, kind => new ContentPart(output, kind));
StaticContent.AddTo(parts["static"], rows);
foreach (var clip in Clips.All()) parts["looks"].Add(clip);
foreach (var part in parts.Values) part.Write();
rows.Write(output);
>>>>>>> c33a623 (Content builder: catalogues, rows, colours, face shapes, pictures of everything that can be worn)
Console.WriteLine($"The content is made ({watch.Elapsed.TotalSeconds:0.0} s).");
return 0;
