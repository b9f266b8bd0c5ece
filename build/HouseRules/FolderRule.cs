/*
 * Reports names that reach from one folder to another against the order in a list, and files whose
 * folder the list doesn't have. Order reads the list and answers by path: which files are watched,
 * what rank each has and who may know whom. For each name in the code, Check first compares plain
 * text with a table of declared names, and only asks the compiler what the name means if that
 * leaves a doubt.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Moxaris.Build;

/// <summary>Folders know each other in one direction: each names only types of those above it in folders.txt.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderRule() : HouseRule(Back, Unlisted)
{
    private static readonly DiagnosticDescriptor Back = new("MOX005", "Folders know each other in one direction",
        "{0} may not know {1}, where {2} is (build/folders.txt)", "Design", DiagnosticSeverity.Warning, true);

    private static readonly DiagnosticDescriptor Unlisted = new("MOX006", "Every folder has its place",
        "Say in build/folders.txt whom {0} may know", "Design", DiagnosticSeverity.Warning, true);

    protected override void Watch(AnalysisContext context)
    {
        WithList(context, "folders.txt", (start, lines, source) =>
        {
            var order = new Order(lines.Select(line => line.ToString()), source);
            // A project of which the list names nothing is left alone, and costs no more than this
            // look at its paths.
            if (!order.Covers(start.Compilation)) return;
            // Made once for a compilation, when the first name is checked, and then shared by all
            // checks. It only reads syntax, down to declarations and not into bodies.
            var places = new Lazy<ILookup<string, string>>(() => PlacesOfTypes(start.Compilation, order, start.CancellationToken));
            start.RegisterSyntaxTreeAction(tree => CheckPlace(tree, order));
            start.RegisterSyntaxNodeAction(node => Check(node, order, places.Value), SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        });
    }

    private static void CheckPlace(SyntaxTreeAnalysisContext context, Order order)
    {
        // A rank below 0 means that neither the file nor a folder above it is in the list.
        if (order.PathOf(context.Tree) is { } file && order.RankOf(file) < 0)
            context.ReportDiagnostic(Diagnostic.Create(Unlisted, context.Tree.GetRoot(context.CancellationToken).GetLocation(), file));
    }

    private static void Check(SyntaxNodeAnalysisContext context, Order order, ILookup<string, string> places)
    {
        var name = (SimpleNameSyntax)context.Node;
        if (order.PathOf(name.SyntaxTree) is not { } from || name.IsPartOfStructuredTrivia()) return;
        // Most names are nobody's beyond reach, so that only few need a closer look.
        if (places[name.Identifier.Text].All(to => order.MayKnow(from, to))) return;
        // An extension method called on its object counts as its static class, which isn't named
        // at the call. Other members need nothing, since they give no type here.
        var type = context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol switch
        {
            INamedTypeSymbol named => named,
            IMethodSymbol { MethodKind: MethodKind.Constructor or MethodKind.ReducedExtension } method => method.ContainingType,
            _ => null,
        };
        var declared = type?.OriginalDefinition.DeclaringSyntaxReferences.Select(reference => order.PathOf(reference.SyntaxTree)).ToArray() ?? [];
        // Types from elsewhere have no declaration in source. A partial type is fine as soon as
        // one of its files may be known or lies outside the list, so past this line every entry is
        // a path out of reach, and the first will do for the message.
        if (declared.Length == 0 || declared.Any(to => to == null || order.MayKnow(from, to))) return;
        context.ReportDiagnostic(Diagnostic.Create(Back, name.GetLocation(), order.NameOf(from), order.NameOf(declared[0]!), type!.Name));
    }

    /// <summary>The files in which types and extension methods of a name are declared.</summary>
    private static ILookup<string, string> PlacesOfTypes(Compilation compilation, Order order, CancellationToken cancellation) =>
        compilation.SyntaxTrees.Where(tree => order.PathOf(tree) != null)
            .SelectMany(tree => tree.GetRoot(cancellation).DescendantNodes(node => node is not BlockSyntax and not ExpressionSyntax).Select(node => (
                Name: node switch
                {
                    BaseTypeDeclarationSyntax type => type.Identifier.Text,
                    DelegateDeclarationSyntax type => type.Identifier.Text,
                    MethodDeclarationSyntax method when method.ParameterList.Parameters.FirstOrDefault()?.Modifiers.Any(SyntaxKind.ThisKeyword) == true =>
                        method.Identifier.Text,
                    _ => "",
                }, File: order.PathOf(tree)!)))
            .Where(entry => entry.Name.Length > 0).ToLookup(entry => entry.Name, entry => entry.File);

    /// <summary>
    /// A line of the list has folders or files that may know each other, and all those in lines above. "A > B" is an exception, after
    /// which its reason stands.
    /// </summary>
    private sealed class Order
    {
        private readonly string source;
        private readonly Dictionary<string, int> ranks = [];
        private readonly List<(string From, string To)> exceptions = [];
        private readonly HashSet<string> projects;

        public Order(IEnumerable<string> lines, string source)
        {
            this.source = source;
            // The first word of a line gets a new rank and the others share it: "App/Base
            // App/Text" gives 0 to both, and "App/Views" below gives 1. A blank line has no words
            // and adds nothing.
            foreach (var words in lines.Where(line => !line.StartsWith("#")).Select(line => line.Split([' '], StringSplitOptions.RemoveEmptyEntries)))
            {
                // Only words 0 and 2 count; what follows is the reason. An exception gives no
                // rank.
                if (words.Length > 2 && words[1] == ">") exceptions.Add((words[0], words[2]));
                else
                    foreach (var word in words) ranks[word] = ranks.Count == 0 ? 0 : word == words[0] ? ranks.Values.Max() + 1 : ranks[words[0]];
            }
            projects = [.. ranks.Keys.Select(path => path.Split('/')[0])];
        }

        public bool Covers(Compilation compilation) => compilation.SyntaxTrees.Any(tree => PathOf(tree) != null);

        /// <summary>Null outside the projects of the list.</summary>
        public string? PathOf(SyntaxTree tree)
        {
            // The source has to end with its separator. Otherwise the rest would begin with a
            // slash and its first part would be empty, which is no project.
            if (!tree.FilePath.StartsWith(source, StringComparison.Ordinal)) return null;
            var path = tree.FilePath.Substring(source.Length).Replace('\\', '/');
            return projects.Contains(path.Split('/')[0]) && path.Split('/').Length > 2 ? path : null;
        }

        public int RankOf(string file) => NameOf(file) is var name && ranks.TryGetValue(name, out var rank) ? rank : -1;

        /// <summary>The line's own word for it: the file, or the nearest folder that is in the list.</summary>
        public string NameOf(string file)
        {
            // From the longest path to shorter ones, so that a file's own entry goes before its
            // folder's. App/Views/Map/Pin.cs is tried as itself, as App/Views/Map and as
            // App/Views; the bare project is not tried.
            for (var path = file; path.Contains('/'); path = path.Substring(0, path.LastIndexOf('/')))
                if (ranks.ContainsKey(path)) return path;
            return file;
        }

        /// <summary>
        /// A smaller rank stands higher in the list: rank 1 may know 0 and 1, but not 2. What isn't
        /// in the list has -1, so all may know it, while it may itself know nothing listed without
        /// an exception.
        /// </summary>
        public bool MayKnow(string from, string to) => RankOf(to) <= RankOf(from)
            || exceptions.Exists(entry => IsIn(from, entry.From) && IsIn(to, entry.To));

        /// <summary>
        /// The slash keeps App/View from matching files in App/Views.
        /// </summary>
        private static bool IsIn(string file, string place) => file == place || file.StartsWith(place + "/", StringComparison.Ordinal);
    }
}
