/*
 * Opens an assembly as data, so that it is neither loaded nor run, and gives `CodeIds` and
 * `Habits` the means to walk through its instructions. A walk calls `NextCode`, then reads the
 * operand or calls `Skip`, and so on to the end of the body; missing an operand would make its
 * bytes look like instructions. `NameOf` turns handles, which differ between assemblies, into
 * names that can be compared. `PlaceOf` leads from an instruction back to the source.
 */
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Cook.Code;

/// <summary>Reads a compiled assembly: its methods, what they call, and where they are in the source.</summary>
public abstract class CompiledCode : IDisposable
{
    /// <summary>
    /// All instructions by their number. `Value` is a signed short, so it goes through `ushort`
    /// first: `ceq` is then 0xFE01, as `NextCode` builds it, and not -511.
    /// </summary>
    protected static readonly Dictionary<int, OpCode> OpCodesByValue = typeof(OpCodes)
        .GetFields()
        .Select(field => (OpCode)field.GetValue(null)!)
        .ToDictionary(code => (int)(ushort)code.Value);

    private readonly PEReader _file;
    protected readonly MetadataReader Code;
    /// <summary>
    /// Null when no symbols are found beside the assembly. Places then have a name instead of a
    /// file.
    /// </summary>
    private readonly MetadataReaderProvider? _symbols;

    protected CompiledCode(string assembly)
    {
        // The bytes are read at once, so the assembly's file does not stay open while it is
        // examined.
        _file = new PEReader(new MemoryStream(File.ReadAllBytes(assembly)));
        Code = _file.GetMetadataReader();
        _file.TryOpenAssociatedPortablePdb(assembly, path => File.Exists(path) ? File.OpenRead(path) : null, out _symbols, out _);
    }

    /// <summary>
    /// The method must have a body: callers first check that its address is not 0.
    /// </summary>
    protected BlobReader BodyOf(MethodDefinition method) => _file.GetMethodBody(method.RelativeVirtualAddress).GetILReader();

    /// <summary>
    /// Returns a method's calls in order, each with its offset in the code, its instruction, and the called method's name as `NameOf` gives
    /// it.
    /// </summary>
    protected List<(int Offset, OpCode Code, string Method)> CallsOf(MethodDefinition method)
    {
        // Any instruction with a method as its operand is listed, so `newobj` and `ldftn` are here
        // beside `call` and `callvirt`. Callers that care must look at `Code`.
        var calls = new List<(int, OpCode, string)>();
        for (var il = BodyOf(method); il.RemainingBytes > 0; )
        {
            var offset = il.Offset;
            var code = NextCode(ref il);
            if (code.OperandType == OperandType.InlineMethod)
                calls.Add((offset, code, NameOf(MetadataTokens.EntityHandle(il.ReadInt32()))));
            else
                Skip(ref il, code);
        }
        return calls;
    }

    /// <summary>
    /// Reads one instruction and leaves the reader at its operand. The byte 0xFE announces a
    /// two-byte instruction: FE 01 becomes 0xFE01.
    /// </summary>
    protected static OpCode NextCode(ref BlobReader il)
    {
        int value = il.ReadByte();
        return OpCodesByValue[value == 0xFE ? 0xFE00 | il.ReadByte() : value];
    }

    /// <summary>
    /// Moves past the operand of the instruction just read. It must not be called when the operand
    /// has been read already. A `switch` holds a count and then four bytes for each target: with 3
    /// targets, reading the count moves 4 bytes and `length` adds 12.
    /// </summary>
    protected static void Skip(ref BlobReader il, OpCode code)
    {
        var length = code.OperandType switch
        {
            OperandType.InlineNone => 0,
            OperandType.ShortInlineI or OperandType.ShortInlineVar or OperandType.ShortInlineBrTarget => 1,
            OperandType.InlineVar => 2,
            OperandType.InlineI8 or OperandType.InlineR => 8,
            OperandType.InlineSwitch => 4 * il.ReadInt32(),
            _ => 4,
        };
        il.Offset += length;
    }

    /// <summary>
    /// Reads the parameter count, without `this`, and whether a value is returned, from the
    /// method's signature. A generic method called with type arguments is looked up through the
    /// method it is made from.
    /// </summary>
    protected (int Parameters, bool HasThis, bool Returns) ShapeOf(EntityHandle method)
    {
        var signature = method.Kind switch
        {
            HandleKind.MethodDefinition => Code.GetMethodDefinition((MethodDefinitionHandle)method).Signature,
            HandleKind.MemberReference => Code.GetMemberReference((MemberReferenceHandle)method).Signature,
            _ => default,
        };
        if (method.Kind == HandleKind.MethodSpecification)
            return ShapeOf(Code.GetMethodSpecification((MethodSpecificationHandle)method).Method);
        var reader = Code.GetBlobReader(signature);
        var header = reader.ReadSignatureHeader();
        // A generic signature has the number of type parameters before the number of parameters.
        // It must be read, or it would be taken for the latter.
        if (header.IsGeneric)
            reader.ReadCompressedInteger();
        var parameters = reader.ReadCompressedInteger();
        var type = reader.ReadSignatureTypeCode();
        // Modifiers may stand before the return type. An `init` setter has one before `void`, and
        // would seem to return a value if it were not passed over.
        while (type is SignatureTypeCode.RequiredModifier or SignatureTypeCode.OptionalModifier)
        {
            reader.ReadTypeHandle();
            type = reader.ReadSignatureTypeCode();
        }
        return (parameters, header.IsInstance, type != SignatureTypeCode.Void);
    }

    // Returns a name that is the same wherever a method is called from: its class, its own name and its number of parameters. For a class
    // it is the full name.
    protected string NameOf(EntityHandle handle)
    {
        switch (handle.Kind)
        {
            case HandleKind.MethodSpecification:
                return NameOf(Code.GetMethodSpecification((MethodSpecificationHandle)handle).Method);
            case HandleKind.MethodDefinition:
                var method = Code.GetMethodDefinition((MethodDefinitionHandle)handle);
                return $"{NameOf(method.GetDeclaringType())}.{Code.GetString(method.Name)}/{ShapeOf(handle).Parameters}";
            case HandleKind.MemberReference:
                var member = Code.GetMemberReference((MemberReferenceHandle)handle);
                return $"{NameOf(member.Parent)}.{Code.GetString(member.Name)}/{ShapeOf(handle).Parameters}";
            case HandleKind.TypeDefinition:
                var type = Code.GetTypeDefinition((TypeDefinitionHandle)handle);
                // A nested class has no namespace of its own, so the name of the class around it
                // goes in front, as in `Space.Outer.Inner`.
                return type.GetDeclaringType() is { IsNil: false } outer
                    ? $"{NameOf(outer)}.{Code.GetString(type.Name)}"
                    : Join(type.Namespace, type.Name);
            case HandleKind.TypeReference:
                var reference = Code.GetTypeReference((TypeReferenceHandle)handle);
                return reference.ResolutionScope.Kind == HandleKind.TypeReference
                    ? $"{NameOf(reference.ResolutionScope)}.{Code.GetString(reference.Name)}"
                    : Join(reference.Namespace, reference.Name);
            case HandleKind.TypeSpecification:
                // The signature of a generic class names the class first and then its type arguments, which do not count here.
                var generic = Code.GetBlobReader(Code.GetTypeSpecification((TypeSpecificationHandle)handle).Signature);
                // The second read steps over the byte that tells a class from a struct, which is
                // above 0 for both. Other constructed types, such as arrays, have no name here.
                return generic.ReadSignatureTypeCode() == SignatureTypeCode.GenericTypeInstance && generic.ReadCompressedInteger() > 0
                    ? NameOf(generic.ReadTypeHandle())
                    : "";
            default:
                return "";
        }

        string Join(StringHandle space, StringHandle name) =>
            space.IsNil ? Code.GetString(name) : $"{Code.GetString(space)}.{Code.GetString(name)}";
    }

    protected (string File, int Line) PlaceOf(MethodDefinitionHandle method, int offset)
    {
        var name = NameOf(method);
        if (_symbols?.GetMetadataReader() is not { } symbols)
            return (name, 0);
        var place = symbols
            .GetMethodDebugInformation(method)
            .GetSequencePoints()
            .LastOrDefault(point => !point.IsHidden && point.Offset <= offset);
        return place.Document.IsNil ? (name, 0) : (symbols.GetString(symbols.GetDocument(place.Document).Name), place.StartLine);
    }

    /// <summary>
    /// `Code` and the readers made from it use memory that `_file` owns, so lazy results must be
    /// read to the end before this.
    /// </summary>
    public void Dispose()
    {
        _symbols?.Dispose();
        _file.Dispose();
    }
}
