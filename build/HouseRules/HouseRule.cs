using System;
using System.Collections.Immutable;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Moxaris.Build;

/// <summary>Something that the compiler refuses here. Code that it wrote by itself may do as it likes.</summary>
public abstract class HouseRule(params DiagnosticDescriptor[] descriptors) : DiagnosticAnalyzer
{
    public sealed override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(descriptors);

    public sealed override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        Watch(context);
    }

    protected abstract void Watch(AnalysisContext context);

    /// <summary>Calls back with the list of this name beside the rules, and the folder of all sources.</summary>
    protected static void WithList(AnalysisContext context, string name, Action<CompilationStartAnalysisContext, TextLineCollection, string> watch) =>
        context.RegisterCompilationStartAction(start =>
        {
            var list = start.Options.AdditionalFiles.FirstOrDefault(file => Path.GetFileName(file.Path) == name);
            if (list?.GetText(start.CancellationToken) is not { } text) return;
            watch(start, text.Lines, Path.Combine(Path.GetDirectoryName(Path.GetDirectoryName(list.Path))!, "src") + Path.DirectorySeparatorChar);
        });
}
