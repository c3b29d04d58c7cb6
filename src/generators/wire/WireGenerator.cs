using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Wire;

/// <summary>
/// Turns the declarations of records and messages into their readers, writers, lengths, copies, log texts and registries.
/// </summary>
[Generator]
public sealed class WireGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Fault = new(
        "WIRE1",
        "A wire type can't be generated",
        "{0}",
        "Wire",
        DiagnosticSeverity.Error,
        true
    );

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var records = Find(context, "NetworkMessage.RecordAttribute");
        var messages = Find(context, "NetworkMessage.MessageAttribute");
        context.RegisterSourceOutput(records.Combine(messages), static (output, all) => Write(output, all.Left, all.Right));
    }

    private static IncrementalValueProvider<ImmutableArray<WireModel>> Find(
        IncrementalGeneratorInitializationContext context,
        string attribute
    ) =>
        context
            .SyntaxProvider.ForAttributeWithMetadataName(attribute, static (_, _) => true, static (type, _) => WireModel.Of(type))
            .Collect();

    private static void Write(SourceProductionContext output, ImmutableArray<WireModel> records, ImmutableArray<WireModel> messages)
    {
        if (records.IsEmpty && messages.IsEmpty)
            return;
        var set = new WireSet(records, messages);
        foreach (var fault in set.Faults())
            output.ReportDiagnostic(Diagnostic.Create(Fault, null, fault));

        // Writes no code at all while any record can hold itself, since measuring that record might never end. After other faults the code
        // is still written, so that the compiler reports the fault and not the missing code.
        if (set.Records.Any(set.HoldsItself))
            return;
        Add("Records", set.Records.SelectMany(record => new RecordWriter(set, record).Write()));
        Add("Messages", set.Messages.SelectMany(message => new MessageWriter(set, message).Write()));
        Add("Registries", RegistryWriter.Write(set));

        void Add(string name, System.Collections.Generic.IEnumerable<string> lines)
        {
            var text = new StringBuilder(
                "#pragma warning disable\nusing System.Numerics;\nusing System.Runtime.InteropServices;\nusing OBase.Network;\nusing OBase.Type;\n\nnamespace NetworkMessage;\n\n"
            );
            foreach (var line in lines)
                text.Append(line).Append('\n');
            output.AddSource(name + ".g.cs", SourceText.From(text.ToString(), Encoding.UTF8));
        }
    }
}
