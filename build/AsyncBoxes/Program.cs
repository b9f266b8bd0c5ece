using System.Reflection;
using Moxaris.AsyncBoxes;

// Names the boxes of all async methods in the assemblies to the compiler that works ahead: OUTPUT FOLDER ASSEMBLY ...
// What they refer to lies in the folder.
AppDomain.CurrentDomain.AssemblyResolve += (_, wanted) => Path.Join(args[1], new AssemblyName(wanted.Name).Name + ".dll") is var file && File.Exists(file) ? Assembly.LoadFrom(file) : null;
var list = new CodeList();
var finder = new BoxFinder(list);
foreach (var assembly in args[2..]) finder.Find(Assembly.LoadFrom(assembly));
list.Save(args[0]);
