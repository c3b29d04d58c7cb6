using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Cook.Code;

/// <summary>A row that code asks for by its key.</summary>
public sealed record CodeId(string Table, string Key, string File, int Line);

/// <summary>
/// Looks through compiled code for the rows it names: texts handed to a parameter marked `[RowOf("UIToast")]`, and constants
/// that bear the mark themselves.
/// </summary>
public sealed class CodeIds : IDisposable
{
    private static readonly Dictionary<int, OpCode> OpCodesByValue = typeof(OpCodes)
        .GetFields()
        .Select(field => (OpCode)field.GetValue(null)!)
        .ToDictionary(code => (int)(ushort)code.Value);

    private readonly PEReader _file;
    private readonly MetadataReader _code;
    private readonly MetadataReaderProvider? _symbols;

    private CodeIds(string assembly)
    {
        _file = new PEReader(new MemoryStream(File.ReadAllBytes(assembly)));
        _code = _file.GetMetadataReader();
        _file.TryOpenAssociatedPortablePdb(assembly, path => File.Exists(path) ? File.OpenRead(path) : null, out _symbols, out _);
    }

    /// <summary>What these assemblies name, by their own marks and those of the libraries.</summary>
    public static List<CodeId> In(IEnumerable<string> libraries, params string[] assemblies)
    {
        var marks = new Dictionary<string, (int Parameter, string Table)[]>();
        foreach (var assembly in libraries.Concat(assemblies))
        {
            using var code = new CodeIds(assembly);
            code.CollectMarks(marks);
        }
        var found = new List<CodeId>();
        foreach (var assembly in assemblies)
        {
            using var code = new CodeIds(assembly);
            found.AddRange(code.Constants());
            found.AddRange(code._code.MethodDefinitions.SelectMany(method => code.Calls(method, marks)));
        }
        return found;
    }

    private void CollectMarks(Dictionary<string, (int, string)[]> marks)
    {
        foreach (var handle in _code.MethodDefinitions)
        {
            var method = _code.GetMethodDefinition(handle);
            var marked = method
                .GetParameters()
                .Select(_code.GetParameter)
                .Select(parameter => (parameter.SequenceNumber - 1, TableOf(parameter.GetCustomAttributes())))
                .Where(parameter => parameter.Item2 is not null)
                .ToArray();
            if (marked.Length > 0)
                marks[NameOf(handle)] = marked!;
        }
    }

    private IEnumerable<CodeId> Constants()
    {
        foreach (var field in _code.FieldDefinitions.Select(_code.GetFieldDefinition))
        {
            if (TableOf(field.GetCustomAttributes()) is not { } table || field.GetDefaultValue().IsNil)
                continue;
            var constant = _code.GetConstant(field.GetDefaultValue());
            if (
                constant.TypeCode == ConstantTypeCode.String
                && _code.GetBlobReader(constant.Value).ReadConstant(constant.TypeCode) is string { Length: > 0 } key
            )
                yield return new CodeId(table, key, $"{NameOf(field.GetDeclaringType())}.{_code.GetString(field.Name)}", 0);
        }
    }

    private IEnumerable<CodeId> Calls(MethodDefinitionHandle handle, Dictionary<string, (int Parameter, string Table)[]> marks)
    {
        var method = _code.GetMethodDefinition(handle);
        if (method.RelativeVirtualAddress == 0)
            yield break;
        var found = new List<(int Offset, string Table, string Key)>();
        Follow(_file.GetMethodBody(method.RelativeVirtualAddress).GetILReader(), marks, found);
        foreach (var (offset, table, key) in found)
        {
            var (file, line) = PlaceOf(handle, offset);
            yield return new CodeId(table, key, file, line);
        }
    }

    // Follows what lies on the stack as far as texts go. Where branches meet, a place may hold either text: one a line.
    private void Follow(BlobReader il, Dictionary<string, (int Parameter, string Table)[]> marks, List<(int, string, string)> found)
    {
        var stack = new List<string?>();
        var meeting = new Dictionary<int, List<string?>>();
        while (il.RemainingBytes > 0)
        {
            var offset = il.Offset;
            if (meeting.Remove(offset, out var other))
                Join(stack, other);
            int value = il.ReadByte();
            if (value == 0xFE)
                value = 0xFE00 | il.ReadByte();
            var code = OpCodesByValue[value];
            if (code.OperandType is OperandType.InlineMethod)
            {
                var target = MetadataTokens.EntityHandle(il.ReadInt32());
                if (code == OpCodes.Jmp || code == OpCodes.Ldftn || code == OpCodes.Ldvirtftn)
                {
                    if (code == OpCodes.Ldvirtftn)
                        Pop(stack, 1);
                    stack.Add(null);
                    continue;
                }
                var (parameters, hasThis, returns) = ShapeOf(target);
                var first = stack.Count - parameters;
                if (marks.TryGetValue(NameOf(target), out var marked))
                    foreach (var (parameter, table) in marked)
                        if (first + parameter >= 0 && first + parameter < stack.Count && stack[first + parameter] is { Length: > 0 } keys)
                            found.AddRange(keys.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(key => (offset, table, key)));
                Pop(stack, parameters + (hasThis && code != OpCodes.Newobj ? 1 : 0));
                if (returns || code == OpCodes.Newobj)
                    stack.Add(null);
                continue;
            }

            var copied = code == OpCodes.Dup ? stack.LastOrDefault() : null;
            var text = code == OpCodes.Ldstr ? _code.GetUserString((UserStringHandle)MetadataTokens.Handle(il.ReadInt32())) : copied;
            var jump = code.OperandType switch
            {
                OperandType.ShortInlineBrTarget => il.ReadSByte(),
                OperandType.InlineBrTarget => il.ReadInt32(),
                _ => 0,
            };
            if (code != OpCodes.Ldstr && code.OperandType is not (OperandType.ShortInlineBrTarget or OperandType.InlineBrTarget))
                Skip(ref il, code);
            if (code != OpCodes.Dup)
                Pop(stack, Taken(code.StackBehaviourPop));
            if (jump > 0)
            {
                if (meeting.TryGetValue(il.Offset + jump, out var waiting))
                    Join(waiting, stack);
                else
                    meeting[il.Offset + jump] = [.. stack];
            }
            if (code.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw)
            {
                stack.Clear();
                continue;
            }
            for (var i = code == OpCodes.Dup ? 1 : Given(code.StackBehaviourPush); i > 0; i--)
                stack.Add(text);
        }
    }

    private static void Join(List<string?> stack, List<string?> other)
    {
        if (stack.Count == 0)
            stack.AddRange(other);
        else if (stack.Count == other.Count)
            for (var i = 0; i < stack.Count; i++)
                if (stack[i] != other[i])
                    stack[i] = $"{stack[i]}\n{other[i]}";
    }

    private static void Pop(List<string?> stack, int count) =>
        stack.RemoveRange(Math.Max(0, stack.Count - count), Math.Min(count, stack.Count));

    private static void Skip(ref BlobReader il, OpCode code)
    {
        var length = code.OperandType switch
        {
            OperandType.InlineNone => 0,
            OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
            OperandType.InlineVar => 2,
            OperandType.InlineI8 or OperandType.InlineR => 8,
            OperandType.InlineSwitch => 4 * il.ReadInt32(),
            _ => 4,
        };
        il.Offset += length;
    }

    private static int Taken(StackBehaviour pop) =>
        pop switch
        {
            StackBehaviour.Pop0 => 0,
            StackBehaviour.Pop1 or StackBehaviour.Popi or StackBehaviour.Popref => 1,
            StackBehaviour.Popi_popi_popi
            or StackBehaviour.Popref_popi_popi
            or StackBehaviour.Popref_popi_popi8
            or StackBehaviour.Popref_popi_popr4
            or StackBehaviour.Popref_popi_popr8
            or StackBehaviour.Popref_popi_popref
            or StackBehaviour.Popref_popi_pop1 => 3,
            _ => 2,
        };

    private static int Given(StackBehaviour push)
    {
        if (push == StackBehaviour.Push0)
            return 0;
        return push == StackBehaviour.Push1_push1 ? 2 : 1;
    }

    private (int Parameters, bool HasThis, bool Returns) ShapeOf(EntityHandle method)
    {
        var signature = method.Kind switch
        {
            HandleKind.MethodDefinition => _code.GetMethodDefinition((MethodDefinitionHandle)method).Signature,
            HandleKind.MemberReference => _code.GetMemberReference((MemberReferenceHandle)method).Signature,
            _ => default,
        };
        if (method.Kind == HandleKind.MethodSpecification)
            return ShapeOf(_code.GetMethodSpecification((MethodSpecificationHandle)method).Method);
        var reader = _code.GetBlobReader(signature);
        var header = reader.ReadSignatureHeader();
        if (header.IsGeneric)
            reader.ReadCompressedInteger();
        var parameters = reader.ReadCompressedInteger();
        var type = reader.ReadSignatureTypeCode();
        while (type is SignatureTypeCode.RequiredModifier or SignatureTypeCode.OptionalModifier)
        {
            reader.ReadTypeHandle();
            type = reader.ReadSignatureTypeCode();
        }
        return (parameters, header.IsInstance, type != SignatureTypeCode.Void);
    }

    // The same for a method wherever it is called from: its class, name and number of parameters.
    private string NameOf(EntityHandle handle)
    {
        switch (handle.Kind)
        {
            case HandleKind.MethodSpecification:
                return NameOf(_code.GetMethodSpecification((MethodSpecificationHandle)handle).Method);
            case HandleKind.MethodDefinition:
                var method = _code.GetMethodDefinition((MethodDefinitionHandle)handle);
                return $"{NameOf(method.GetDeclaringType())}.{_code.GetString(method.Name)}/{ShapeOf(handle).Parameters}";
            case HandleKind.MemberReference:
                var member = _code.GetMemberReference((MemberReferenceHandle)handle);
                return $"{NameOf(member.Parent)}.{_code.GetString(member.Name)}/{ShapeOf(handle).Parameters}";
            case HandleKind.TypeDefinition:
                var type = _code.GetTypeDefinition((TypeDefinitionHandle)handle);
                return type.GetDeclaringType() is { IsNil: false } outer
                    ? $"{NameOf(outer)}.{_code.GetString(type.Name)}"
                    : Join(type.Namespace, type.Name);
            case HandleKind.TypeReference:
                var reference = _code.GetTypeReference((TypeReferenceHandle)handle);
                return reference.ResolutionScope.Kind == HandleKind.TypeReference
                    ? $"{NameOf(reference.ResolutionScope)}.{_code.GetString(reference.Name)}"
                    : Join(reference.Namespace, reference.Name);
            case HandleKind.TypeSpecification:
                // A generic class: what it is made of comes first, and its name follows.
                var generic = _code.GetBlobReader(_code.GetTypeSpecification((TypeSpecificationHandle)handle).Signature);
                return generic.ReadSignatureTypeCode() == SignatureTypeCode.GenericTypeInstance && generic.ReadCompressedInteger() > 0
                    ? NameOf(generic.ReadTypeHandle())
                    : "";
            default:
                return "";
        }

        string Join(StringHandle space, StringHandle name) =>
            space.IsNil ? _code.GetString(name) : $"{_code.GetString(space)}.{_code.GetString(name)}";
    }

    private string? TableOf(CustomAttributeHandleCollection attributes)
    {
        foreach (var attribute in attributes.Select(_code.GetCustomAttribute))
        {
            if (!NameOf(attribute.Constructor).EndsWith(".RowOfAttribute..ctor/1"))
                continue;
            var value = _code.GetBlobReader(attribute.Value);
            value.ReadUInt16();
            return value.ReadSerializedString();
        }
        return null;
    }

    private (string File, int Line) PlaceOf(MethodDefinitionHandle method, int offset)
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

    public void Dispose()
    {
        _symbols?.Dispose();
        _file.Dispose();
    }
}
