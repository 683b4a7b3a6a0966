using System.Collections.Immutable;
using System.Linq;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Compiler;

/// <summary>
/// Keeps code readable for somebody who was not here: one statement does one thing, lines are short, and a summary names its subject.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class PlainCodeAnalyzer : DiagnosticAnalyzer
{
    const int LongestLine = 140;

    static readonly DiagnosticDescriptor _statement = Rule("HOUSE2", "One statement does several things", "{0}");
    static readonly DiagnosticDescriptor _line = Rule("HOUSE3", "A line is too long", "This line has {0} columns. Break it before the 140th.");
    static readonly DiagnosticDescriptor _summary = Rule("HOUSE4", "A summary can not be read alone", "{0}");

    /// <summary>The beginning of a summary, on its own line or on the next, that needs the line above to be understood.</summary>
    static readonly Regex _riddle = new(
        @"^[ \t]*/// <summary>[\s/]*(Of|That of|Those|The same|Also|And|Or|It|Its|His|He|They|One of|One more|As|With|Without|None|Whoever)\b",
        RegexOptions.Multiline);

    static readonly Regex _yesOrNo = new(@"<summary>[\s/]*(Whether|True|False)\b");

    /// <summary>The beginnings of methods that answer a question. All others do something, and tell whether it worked.</summary>
    static readonly Regex _question = new("^(Is|Are|Has|Can|Must|Should)[A-Z]");

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [_statement, _line, _summary];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSyntaxTreeAction(CheckLines);
        context.RegisterSyntaxNodeAction(CheckTuple, SyntaxKind.SimpleAssignmentExpression);
        context.RegisterSyntaxNodeAction(CheckHiddenAssignment, SyntaxKind.SimpleAssignmentExpression);
        context.RegisterSyntaxNodeAction(CheckHiddenLocal, SyntaxKind.IsPatternExpression);
        context.RegisterSyntaxNodeAction(CheckNestedChoice, SyntaxKind.ConditionalExpression);
        context.RegisterSyntaxNodeAction(CheckYesOrNo,
            SyntaxKind.PropertyDeclaration, SyntaxKind.FieldDeclaration, SyntaxKind.MethodDeclaration);
    }

    static DiagnosticDescriptor Rule(string id, string title, string message)
        => new(id, title, message, "Style", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    static void CheckLines(SyntaxTreeAnalysisContext context)
    {
        var text = context.Tree.GetText(context.CancellationToken);
        foreach (var line in text.Lines)
        {
            var written = line.ToString();
            if (written.Length > LongestLine && !written.Contains("://"))
                Report(context, _line, line.Span, written.Length);
        }
        foreach (Match riddle in _riddle.Matches(text.ToString()))
            Report(context, _summary, new(riddle.Index, riddle.Length), $"This summary begins with \"{riddle.Groups[1].Value}\". "
                + "Say what it is about, for somebody who reads only this line.");
    }

    static void Report(SyntaxTreeAnalysisContext context, DiagnosticDescriptor rule, TextSpan place, object value)
        => context.ReportDiagnostic(Diagnostic.Create(rule, Location.Create(context.Tree, place), value));

    /// <summary>Three fields set in one line hide two of them. Constructors may, and so may values that change places.</summary>
    static void CheckTuple(SyntaxNodeAnalysisContext context)
    {
        var assignment = (AssignmentExpressionSyntax)context.Node;
        if (assignment.Right is not TupleExpressionSyntax { Arguments.Count: > 2 } values)
            return;
        if (assignment.FirstAncestorOrSelf<ConstructorDeclarationSyntax>() != null)
            return;
        if (NamesOf(assignment.Left).SetEquals(NamesOf(values)))
            return;
        Report(context, "Set each of these in a statement of its own.");
    }

    static HashSet<string> NamesOf(ExpressionSyntax tuple)
        => [.. tuple is TupleExpressionSyntax { Arguments: var parts } ? parts.Select(static part => part.ToString()) : []];

    /// <summary>"a = b = c" is fine, and so are initializers, short methods and loops that read until the end.</summary>
    static void CheckHiddenAssignment(SyntaxNodeAnalysisContext context)
    {
        var around = context.Node.Parent;
        while (around is ParenthesizedExpressionSyntax or ConditionalAccessExpressionSyntax)
            around = around.Parent;
        var isPlain = around is StatementSyntax and not (IfStatementSyntax or ReturnStatementSyntax) or InitializerExpressionSyntax
            or AssignmentExpressionSyntax or AnonymousFunctionExpressionSyntax or ArrowExpressionClauseSyntax
            || context.Node.FirstAncestorOrSelf<WhileStatementSyntax>() is { } loop && loop.Condition.Span.Contains(context.Node.Span);
        if (!isPlain)
            Report(context, "Assign in a statement of its own.");
    }

    static void CheckHiddenLocal(SyntaxNodeAnalysisContext context)
    {
        if (((IsPatternExpressionSyntax)context.Node).Pattern is VarPatternSyntax { Designation: SingleVariableDesignationSyntax })
            Report(context, "\"is var\" is always true: declare the variable in a statement of its own.");
    }

    /// <summary>One choice within another is readable as long as both stand on one line.</summary>
    static void CheckNestedChoice(SyntaxNodeAnalysisContext context)
    {
        var lines = context.Node.GetLocation().GetLineSpan();
        var hasAnother = context.Node.DescendantNodes().Any(static node => node is ConditionalExpressionSyntax);
        if (hasAnother && lines.StartLinePosition.Line != lines.EndLinePosition.Line)
            Report(context, "Choices within choices: use a switch, or a method with early returns.");
    }

    /// <summary>"A delivery stands before the door." sounds as if one always did.</summary>
    static void CheckYesOrNo(SyntaxNodeAnalysisContext context)
    {
        var type = context.Node switch
        {
            PropertyDeclarationSyntax property => property.Type,
            FieldDeclarationSyntax field => field.Declaration.Type,
            MethodDeclarationSyntax method when _question.IsMatch(method.Identifier.Text) => method.ReturnType,
            _ => null,
        };
        if (type is not PredefinedTypeSyntax { Keyword.RawKind: (int)SyntaxKind.BoolKeyword })
            return;
        var comment = context.Node.GetLeadingTrivia().ToFullString();
        if (comment.Contains("<summary>") && !_yesOrNo.IsMatch(comment))
            context.ReportDiagnostic(Diagnostic.Create(_summary, type.GetLocation(),
                "Say when it is true: the summary begins with \"True while\", \"True when\" or \"Whether\"."));
    }

    static void Report(SyntaxNodeAnalysisContext context, string message)
        => context.ReportDiagnostic(Diagnostic.Create(_statement, context.Node.GetLocation(), message));
}
