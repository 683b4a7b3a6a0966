using System.Collections.Immutable;
using System.IO;
using System.Linq;
using System.Threading;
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
            var highest = FindHighest(start.Compilation, floors);
            start.RegisterSemanticModelAction(file => Check(file, floors, highest));
        });
    }

    /// <summary>
    /// Names each folder above the file's own once, where the file first uses something of it. A type that is only inferred counts as well,
    /// and so does a member of one.
    /// </summary>
    static void Check(SemanticModelAnalysisContext context, Dictionary<string, int> floors, Dictionary<string, int> highest)
    {
        var space = SpaceOf(context.SemanticModel.SyntaxTree, context.CancellationToken);
        var user = FolderOf(space?.Name.ToString());
        if (!floors.TryGetValue(user, out var floor))
            return;

        var named = new HashSet<string>();
        foreach (var name in space!.DescendantNodes().OfType<SimpleNameSyntax>())
        {
            // The compiler takes long to say what a name means. Most names are declared on no higher floor.
            if (!highest.TryGetValue(name.Identifier.ValueText, out var top) || top <= floor)
                continue;
            var symbol = context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol;
            var used = symbol is null or INamespaceSymbol ? "" : FolderOf(symbol.ContainingNamespace?.ToDisplayString());
            if (floors.TryGetValue(used, out var other) && other > floor && named.Add(used))
                context.ReportDiagnostic(Diagnostic.Create(_rule, name.GetLocation(), user, used));
        }
    }

    /// <summary>Finds the highest floor on which each name is declared.</summary>
    static Dictionary<string, int> FindHighest(Compilation game, Dictionary<string, int> floors)
    {
        var highest = new Dictionary<string, int>();
        foreach (var tree in game.SyntaxTrees)
        {
            if (SpaceOf(tree, default) is not { } space || !floors.TryGetValue(FolderOf(space.Name.ToString()), out var floor))
                continue;
            var declarations = space.DescendantNodes(static node => node is not (BlockSyntax or ExpressionSyntax))
                .Where(static node => node is not SimpleNameSyntax);
            foreach (var token in declarations.SelectMany(static node => node.ChildTokens()))
                if (token.IsKind(SyntaxKind.IdentifierToken) && (!highest.TryGetValue(token.ValueText, out var known) || known < floor))
                    highest[token.ValueText] = floor;
        }
        return highest;
    }

    static BaseNamespaceDeclarationSyntax? SpaceOf(SyntaxTree file, CancellationToken token) =>
        ((CompilationUnitSyntax)file.GetRoot(token)).Members.OfType<BaseNamespaceDeclarationSyntax>().FirstOrDefault();

    /// <summary>"Game.Ui" is in the folder "Ui". Other namespaces have none.</summary>
    static string FolderOf(string? name)
    {
        var parts = name?.Split('.') ?? [];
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
