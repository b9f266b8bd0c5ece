/*
 * Compares the namespaces in each source under src with those its folder allows, and reports
 * MOX001 where they differ. At the start of a compilation Watch turns namespaces.txt into a
 * dictionary, which the file checks then share and only read. Check asks Allowed for the names,
 * and Allowed climbs the folders with Above and NamesOf. Without the list among the compilation's
 * additional files nothing is checked.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Moxaris.Build;

/// <summary>
/// A file's namespace is that of its folder, or of a folder above it that speaks for all below. Folders are named after
/// their place, unless namespaces.txt says otherwise.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NamespaceRule() : HouseRule(Rule)
{
    private static readonly DiagnosticDescriptor Rule = new("MOX001", "Namespaces follow folders",
        "The namespace is {0}, but this folder's is {1} (build/namespaces.txt)", "Naming", DiagnosticSeverity.Warning, true);

    protected override void Watch(AnalysisContext context)
    {
        WithList(context, "namespaces.txt", (start, lines, source) =>
        {
            // The first word of a line is a path below src, with forward slashes, and the rest are
            // the namespaces it allows. Blank lines and lone words drop out; a path listed twice
            // makes ToDictionary throw.
            var named = lines.Select(line => line.ToString().Split([' '], StringSplitOptions.RemoveEmptyEntries))
                .Where(words => words.Length > 1).ToDictionary(words => words[0], words => words.Skip(1).ToArray());
            start.RegisterSyntaxTreeAction(tree => Check(tree, source, named));
        });
    }

    private static void Check(SyntaxTreeAnalysisContext context, string source, Dictionary<string, string[]> named)
    {
        if (!context.Tree.FilePath.StartsWith(source, StringComparison.Ordinal)) return;
        var file = context.Tree.FilePath.Substring(source.Length).Replace('\\', '/');
        if (context.Tree.GetRoot(context.CancellationToken) is not CompilationUnitSyntax unit) return;
        var allowed = Allowed(file, named);
        foreach (var member in unit.Members)
        {
            // A type outside a namespace counts as "none" and is reported at its own place;
            // top-level statements are skipped, since they can't stand in a namespace.
            var name = (member as BaseNamespaceDeclarationSyntax)?.Name.ToString() ?? (member is GlobalStatementSyntax ? null : "none");
            if (name == null || allowed.Contains(name)) continue;
            var place = member is BaseNamespaceDeclarationSyntax declaration ? declaration.Name.GetLocation() : member.GetLocation();
            context.ReportDiagnostic(Diagnostic.Create(Rule, place, name, allowed[0]));
        }
    }

    /// <summary>The nearest first. A project's own namespace is only for what lies right in its folder.</summary>
    private static IReadOnlyList<string> Allowed(string file, Dictionary<string, string[]> named)
    {
        // An entry for the file itself replaces whatever its folders allow.
        if (named.TryGetValue(file, out var own)) return own;
        var folder = Above(file);
        var names = new List<string>(NamesOf(folder, named));
        while ((folder = Above(folder)).Contains('/')) names.AddRange(NamesOf(folder, named));
        return names;
    }

    /// <summary>
    /// Unlisted folders take the first name of the folder above plus their own: Api/Account becomes
    /// Moxaris.Api.Account, or X.Account when the list gives Api the name X first.
    /// </summary>
    private static string[] NamesOf(string folder, Dictionary<string, string[]> named) =>
        named.TryGetValue(folder, out var names) ? names
        : folder.Contains('/') ? [NamesOf(Above(folder), named)[0] + "." + folder.Substring(folder.LastIndexOf('/') + 1)]
        : ["Moxaris." + folder];

    private static string Above(string path) => path.LastIndexOf('/') is >= 0 and var end ? path.Substring(0, end) : "";
}
