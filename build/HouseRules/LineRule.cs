/*
 * Reports two layout warnings: MOX003 for a line of more than 160 characters and MOX004 for an
 * assignment that takes more than four values from a tuple. The base class calls Watch, which
 * registers both checks. Each then runs on its own, per file or per assignment, and keeps nothing
 * between calls, as files may be checked at the same time.
 */
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Moxaris.Build;

/// <summary>
/// Nobody has to count through a line: it has an end that one sees, and at most four values go to their places by position.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LineRule() : HouseRule(TooLong, TooMany)
{
    private const int Longest = 160, MostByPosition = 4;

    private static readonly DiagnosticDescriptor TooLong = new("MOX003", "Lines have an end that one sees",
        "The line has {0} signs: break it after {1} at the latest, where a reader would pause", "Layout", DiagnosticSeverity.Warning, true);

    private static readonly DiagnosticDescriptor TooMany = new("MOX004", "Values are assigned by name",
        "{0} values are assigned by their position: more than {1} get a statement each", "Layout", DiagnosticSeverity.Warning, true);

    protected override void Watch(AnalysisContext context)
    {
        context.RegisterSyntaxTreeAction(CheckLengths);
        context.RegisterSyntaxNodeAction(CheckAssignment, SyntaxKind.SimpleAssignmentExpression);
    }

    private static void CheckLengths(SyntaxTreeAnalysisContext context)
    {
        foreach (var line in context.Tree.GetText(context.CancellationToken).Lines)
        {
            // The cheap length test comes first, so the syntax tree is searched only for long
            // lines. The span leaves out the line break: 160 characters pass, 161 are reported. A
            // line that begins inside a literal is let off, one that begins with it is not.
            if (line.Span.Length <= Longest || IsInText(context.Tree.GetRoot(context.CancellationToken), line.Start)) continue;
            context.ReportDiagnostic(Diagnostic.Create(TooLong, Location.Create(context.Tree, line.Span), line.Span.Length, Longest));
        }
    }

    /// <summary>Within a text of several lines, another break would be another text.</summary>
    private static bool IsInText(SyntaxNode root, int start) => root.FindToken(start).Parent!.AncestorsAndSelf()
        .Any(node => node is LiteralExpressionSyntax or InterpolatedStringExpressionSyntax && node.SpanStart < start);

    private static void CheckAssignment(SyntaxNodeAnalysisContext context)
    {
        // Only a tuple written out on the right counts: (a, b, c, d, e) = (1, 2, 3, 4, 5) is
        // reported with 5, while the same left side fed by a method call passes.
        if (context.Node is AssignmentExpressionSyntax { Right: TupleExpressionSyntax { Arguments.Count: > MostByPosition and var count } } assignment)
            context.ReportDiagnostic(Diagnostic.Create(TooMany, assignment.GetLocation(), count, MostByPosition));
    }
}
