/*
 * Finds the member behind each reported warning and suppresses the warning only if AuthoredTypes
 * counts the containing class as authored. Each descriptor pairs a suppression with its compiler
 * warning, and has to be listed in SupportedSuppressions before it can be reported. An assembly
 * without the engine keeps its warnings.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Generators.Templates;

/// <summary>
/// Suppresses two compiler warnings for members that content files set and no code does: that a field is never assigned, and that a
/// `[Required]` one has no value after the constructor.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class TemplateMemberSuppressor : DiagnosticSuppressor
{
    private static readonly SuppressionDescriptor NeverAssigned = new("TPL001", "CS0649", "Content files set it");
    private static readonly SuppressionDescriptor NotInitialised = new("TPL002", "CS8618", "Content files must set it");

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => [NeverAssigned, NotInitialised];

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        if (AuthoredTypes.In(context.Compilation) is not { } authored)
            return;
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            if (diagnostic.Location.SourceTree is not { } tree)
                continue;
            var node = tree.GetRoot(context.CancellationToken).FindNode(diagnostic.Location.SourceSpan);
            var member = context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken);
            // A CS8618 placed on an explicit constructor resolves to a method, so it stays in
            // force.
            if (member is not (IFieldSymbol or IPropertySymbol) || !authored.IsAuthored(member.ContainingType))
                continue;
            // CS0649 needs no mark on the member. The other branch handles CS8618, the only other
            // supported id, and asks for the attribute.
            if (diagnostic.Id == NeverAssigned.SuppressedDiagnosticId)
                context.ReportSuppression(Suppression.Create(NeverAssigned, diagnostic));
            else if (member.GetAttributes().Any(mark => mark.AttributeClass?.ToDisplayString() == "Engine.RequiredAttribute"))
                context.ReportSuppression(Suppression.Create(NotInitialised, diagnostic));
        }
    }
}
