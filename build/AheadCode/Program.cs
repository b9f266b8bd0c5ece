using System.Reflection;
using System.Text.RegularExpressions;
using Moxaris.AheadCode;

// Names code to the compiler that works ahead, which it doesn't find by itself: OUTPUT LATE FOLDER ASSEMBLY ...
// What the assemblies refer to lies in the folder. LATE names what the program gets ready itself (LateCode).
AppDomain.CurrentDomain.AssemblyResolve += (_, wanted) =>
    Path.Join(args[2], new AssemblyName(wanted.Name).Name + ".dll") is var file && File.Exists(file) ? Assembly.LoadFrom(file) : null;
var assemblies = args[3..].Select(Assembly.LoadFrom).ToArray();
var code = new GenericCode();
var found = assemblies.SelectMany(assembly => code.Find(assembly).Select(method => (Home: HomeOf(method, assembly), Method: method)))
    .ToLookup(entry => entry.Home, entry => entry.Method);
var list = new CodeList();
foreach (var assembly in assemblies) list.Add(assembly, found[assembly]);
list.Save(args[0]);
File.WriteAllLines(args[1], code.Late.Select(method => string.Join('|', [method.Name, .. Types(method).Select(type => NameOf(type.AssemblyQualifiedName!))])));

IEnumerable<Type> Types(MethodBase method) => method.GetGenericArguments().Prepend(method.DeclaringType!);

string NameOf(string type) => Regex.Replace(type, ", (Version|Culture|PublicKeyToken)=[^],]*", "").Replace("System.__Canon", "System.Object");

// Each assembly is compiled apart, and brings only code over its own structs: over those of two of them there is none.
Assembly? HomeOf(MethodBase method, Assembly user)
{
    var homes = GenericCode.AssembliesOf(method).Intersect(assemblies).ToArray();
    return homes.Length switch { 0 => user, 1 => homes[0], _ => null };
}
