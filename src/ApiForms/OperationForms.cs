using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Moxaris.ApiForms;

/// <summary>
/// Runs inside the compiler. An interface of operations, such as IFeedApi, writes each down once, with its route:
/// <code>[Operation("GET /feed/{feedId}")] Feed? GetFeed(string? feedId);</code>
/// This adds GetFeedWithHttpInfo, GetFeedAsync and GetFeedAsyncWithHttpInfo, and the bodies of all four to FeedApi.
/// </summary>
[Generator]
public sealed class OperationForms : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.SyntaxProvider.CreateSyntaxProvider(
            (node, _) => node is InterfaceDeclarationSyntax declared && Operations(declared).Any(),
            (found, _) => Write((InterfaceDeclarationSyntax)found.Node));
        context.RegisterSourceOutput(files, (output, file) => output.AddSource(file.Name, file.Text));
    }

    private static IEnumerable<(MethodDeclarationSyntax Method, AttributeSyntax Route)> Operations(InterfaceDeclarationSyntax declared) =>
        from method in declared.Members.OfType<MethodDeclarationSyntax>()
        from list in method.AttributeLists
        from attribute in list.Attributes
        where attribute.Name.ToString() == "Operation"
        select (method, attribute);

    private static (string Name, string Text) Write(InterfaceDeclarationSyntax declared)
    {
        var contract = declared.Identifier.Text;
        var forms = Operations(declared).Select(operation => Forms(operation.Method, operation.Route)).ToArray();
        var file = declared.SyntaxTree.GetCompilationUnitRoot();
        var space = declared.FirstAncestorOrSelf<BaseNamespaceDeclarationSyntax>()!.Name;
        return ($"{space}.{contract}.g.cs", $$"""
            #nullable enable
            {{file.Usings}}
            namespace {{space}};

            partial interface {{contract}}
            {
            {{string.Join("\n", forms.Select(form => form.Declared))}}
            }

            partial class {{contract.Substring(1)}}
            {
            {{string.Join("\n", forms.Select(form => form.Written))}}
            }
            """);
    }

    private static (string Declared, string Written) Forms(MethodDeclarationSyntax method, AttributeSyntax route)
    {
        var name = method.Identifier.Text;
        var types = method.TypeParameterList?.ToString();
        var parameters = method.ParameterList.ToString();
        var names = method.ParameterList.Parameters.Select(parameter => parameter.Identifier.Text).ToArray();
        // Callers can leave out what has a default.
        var arguments = string.Join(", ",
            method.ParameterList.Parameters.Select(parameter => parameter.Identifier.Text + (parameter.Default == null ? "" : "?")));

        // An operation without a result has the type object. Numbers may be missing, so they keep their question mark.
        var answer = method.ReturnType.ToString();
        var isVoid = answer == "void";
        var data = isVoid ? "object" : answer == "decimal?" ? answer : answer.TrimEnd('?');
        var task = isVoid ? "Task" : $"Task<{answer}>";

        var settings = route.ArgumentList!.Arguments;
        var credentials = string.Concat(settings.Where(setting => setting.NameEquals == null).Skip(1).Select(setting => ", " + setting));
        var extras = string.Join(", ", settings.Where(setting => setting.NameEquals != null));
        var operation = $"Operations{types}.{name}";
        var call = $"({string.Join(", ", new[] { operation }.Concat(names))})";

        return ($"""
                ApiResponse<{data}> {name}WithHttpInfo{types}{parameters};
                {task} {name}Async{types}{parameters};
                Task<ApiResponse<{data}>> {name}AsyncWithHttpInfo{types}{parameters};
            """, $$"""
                public {{answer}} {{name}}{{types}}{{parameters}} {{(isVoid ? $"=> Call{call};" : $"=> Call{call}.Data;")}}
                public ApiResponse<{{data}}> {{name}}WithHttpInfo{{types}}{{parameters}} => Call{{call}};
                public {{task}} {{name}}Async{{types}}{{parameters}} => {{(isVoid ? $"CallAsync{call}" : $"Data(CallAsync{call})")}};
                public Task<ApiResponse<{{data}}>> {{name}}AsyncWithHttpInfo{{types}}{{parameters}} => CallAsync{{call}};
                private static partial class Operations{{types}}
                {
                    public static readonly Operation<{{data}}> {{name}} = new({{settings[0]}}, "{{arguments}}"{{credentials}}) { {{extras}} };
                }
            """);
    }
}
