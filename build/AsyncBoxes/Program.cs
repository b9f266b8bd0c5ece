using Moxaris.AsyncBoxes;

// Names the boxes of all async methods in the assemblies to the compiler that works ahead: OUTPUT ASSEMBLY ...
var list = new CodeList();
foreach (var assembly in args[1..]) new BoxFinder(assembly, list).Find();
list.Save(args[0]);
