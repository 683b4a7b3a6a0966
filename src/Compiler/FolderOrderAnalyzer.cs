using System.Collections.Immutable;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Compiler;

/// <summary>
/// Keeps the folders of the game in their order. A folder may use those on its own line of Floors.txt and on the lines before it.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderOrderAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor _rule = new("HOUSE1", "A folder uses one that stands above it",
        "Game.{0} may not use Game.{1}, which stands above it: see src/Game/Floors.txt", "Design", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var floors = ReadFloors(start.Options.AdditionalFiles);
            start.RegisterSyntaxNodeAction(node => Check(node, floors), SyntaxKind.UsingDirective);
        });
    }

    static void Check(SyntaxNodeAnalysisContext context, Dictionary<string, int> floors)
    {
        var file = (CompilationUnitSyntax)context.Node.SyntaxTree.GetRoot(context.CancellationToken);
        var user = FolderOf(file.Members.OfType<BaseNamespaceDeclarationSyntax>().FirstOrDefault()?.Name);
        var used = FolderOf(((UsingDirectiveSyntax)context.Node).Name);
        if (floors.TryGetValue(user, out var floor) && floors.TryGetValue(used, out var other) && other > floor)
            context.ReportDiagnostic(Diagnostic.Create(_rule, context.Node.GetLocation(), user, used));
    }

    /// <summary>"Game.Ui" is in the folder "Ui". Other namespaces have none.</summary>
    static string FolderOf(NameSyntax? name)
    {
        var parts = name?.ToString().Split('.') ?? [];
        return parts.Length > 1 && parts[0] == "Game" ? parts[1] : "";
    }

    static Dictionary<string, int> ReadFloors(ImmutableArray<AdditionalText> files)
    {
        var floors = new Dictionary<string, int>();
        var number = 0;
        foreach (var line in files.FirstOrDefault(static file => Path.GetFileName(file.Path) == "Floors.txt")?.GetText()?.Lines ?? Enumerable.Empty<Microsoft.CodeAnalysis.Text.TextLine>())
        {
            foreach (var folder in line.ToString().Split([' '], StringSplitOptions.RemoveEmptyEntries))
                floors[folder] = number;
            number++;
        }
        return floors;
    }
}
