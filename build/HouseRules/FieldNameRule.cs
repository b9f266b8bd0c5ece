/*
 * Looks at each field symbol by itself and reports a private one by the first character of its
 * name. Fields that the compiler makes, such as those behind automatic properties, are left alone.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Moxaris.Build;

/// <summary>Private fields are named like locals. What is set once for the whole program may be named like a constant.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FieldNameRule() : HouseRule(Rule)
{
    private static readonly DiagnosticDescriptor Rule = new("MOX002", "Private fields begin with a small letter",
        "The private field {0} begins with a small letter", "Naming", DiagnosticSeverity.Warning, true);

    protected override void Watch(AnalysisContext context)
    {
        context.RegisterSymbolAction(field =>
        {
            var symbol = (IFieldSymbol)field.Symbol;
            if (symbol.DeclaredAccessibility != Accessibility.Private || symbol.IsImplicitlyDeclared || char.IsLower(symbol.Name[0])) return;
            // A private static readonly Max passes, a private static Max is reported. An
            // underscore is neither small nor capital, so _max is reported either way.
            var isFixed = symbol.IsConst || (symbol.IsStatic && symbol.IsReadOnly);
            if (isFixed && char.IsUpper(symbol.Name[0])) return;
            field.ReportDiagnostic(Diagnostic.Create(Rule, symbol.Locations[0], symbol.Name));
        }, SymbolKind.Field);
    }
}
