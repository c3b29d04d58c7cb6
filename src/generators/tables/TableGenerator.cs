using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Tables;

/// <summary>
/// Generates the other half of the design tables' classes: the code that reads, writes and finds rows, and what is needed once for each
/// table.
/// </summary>
[Generator]
public sealed class TableGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var rows = context.SyntaxProvider.ForAttributeWithMetadataName(
            "DataCenter.RowAttribute",
            (_, _) => true,
            (row, _) => RowSource.Of(row)
        );
        var roots = context.SyntaxProvider.ForAttributeWithMetadataName(
            "DataCenter.TableAttribute",
            (_, _) => true,
            (root, _) => RowSource.Of(root)
        );
        var prefixes = context.SyntaxProvider.ForAttributeWithMetadataName(
            "DataCenter.TextGettersAttribute",
            (_, _) => true,
            (names, _) => Getters((INamedTypeSymbol)names.TargetSymbol)
        );

        context.RegisterSourceOutput(rows, Add);
        context.RegisterSourceOutput(roots, Add);
        context.RegisterSourceOutput(
            rows.Collect().Combine(roots.Collect()),
            (output, all) =>
            {
                if (all.Right.Length > 0)
                    output.AddSource("Catalogue.g.cs", Catalogue.Source(all.Left, all.Right));
            }
        );
        context.RegisterSourceOutput(prefixes, (output, source) => output.AddSource("StringTable.g.cs", source));
    }

    private static void Add(SourceProductionContext output, RowSource row)
    {
        if (row.Source.Length > 0)
            output.AddSource(row.Name + ".g.cs", SourceText.From(row.Source, Encoding.UTF8));
    }

    // Writes two methods for each kind of text. One takes the id of the thing that the text is about, the other the text's own id.
    private static string Getters(INamedTypeSymbol prefixes)
    {
        var source = new StringBuilder("namespace DataCenter;\n#nullable enable\npublic static partial class StringTable\n{\n");
        foreach (var prefix in prefixes.GetMembers().OfType<IFieldSymbol>().Select(member => member.Name))
        {
            source.Append($"    public static string? Get{prefix}String(string id) => GetString(EStringPrefix.{prefix}, id);\n");
            source.Append($"    public static string? Get{prefix}StringByRawId(string rawId) => Find(EStringPrefix.{prefix}, rawId);\n");
        }

        return source.Append("}\n").ToString();
    }
}
