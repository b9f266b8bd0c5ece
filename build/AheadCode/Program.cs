using System.Reflection;
using Moxaris.AheadCode;

// Names code to the compiler that works ahead, which it doesn't find by itself: OUTPUT FOLDER ASSEMBLY ...
// What the assemblies refer to lies in the folder.
AppDomain.CurrentDomain.AssemblyResolve += (_, wanted) => Path.Join(args[1], new AssemblyName(wanted.Name).Name + ".dll") is var file && File.Exists(file) ? Assembly.LoadFrom(file) : null;
var assemblies = args[2..].Select(Assembly.LoadFrom).ToArray();
var code = new GenericCode();
var found = assemblies.SelectMany(assembly => code.Find(assembly).Select(method => (Home: HomeOf(method, assembly), Method: method))).ToLookup(entry => entry.Home, entry => entry.Method);
var list = new CodeList();
foreach (var assembly in assemblies) list.Add(assembly, found[assembly]);
list.Save(args[0]);

// Each assembly is compiled apart, and brings only code over its own structs: over those of two of them there is none.
Assembly? HomeOf(MethodBase method, Assembly user)
{
    var homes = GenericCode.AssembliesOf(method).Intersect(assemblies).ToArray();
    return homes.Length switch { 0 => user, 1 => homes[0], _ => null };
}
