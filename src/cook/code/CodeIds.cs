/*
 * Finds row keys by reading compiled code, without running it. `In` makes two passes: the first
 * gathers the marked parameters of all assemblies, the second looks for texts that reach them.
 * `Follow` does the main work, by imitating the evaluation stack of a method while tracking only
 * the texts on it. Constants are taken from the metadata instead, and every key found becomes a
 * `CodeId` with its place.
 */
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Cook.Code;

/// <summary>A table row that the game's code asks for by its key, and the place in the code.</summary>
public sealed record CodeId(string Table, string Key, string File, int Line);

/// <summary>
/// Finds the table rows that compiled code names: texts that are passed to a parameter marked `[RowOf("UIToast")]`, constants with that
/// mark, and texts that a marked property returns.
/// </summary>
public sealed class CodeIds : CompiledCode
{
    // The getters of properties marked `[RowOf]`, each with the table that the mark names.
    private readonly Dictionary<MethodDefinitionHandle, string> _tableOfGetter = [];

    /// <summary>
    /// A getter's handle has a meaning only within its own assembly, so this map belongs to one
    /// instance. The parameter marks are shared between assemblies and therefore go by name.
    /// </summary>
    private CodeIds(string assembly)
        : base(assembly)
    {
        foreach (var property in Code.PropertyDefinitions.Select(Code.GetPropertyDefinition))
            if (TableOf(property.GetCustomAttributes()) is { } table && property.GetAccessors().Getter is { IsNil: false } getter)
                _tableOfGetter[getter] = table;
    }

    /// <summary>
    /// Returns the table rows that the code of `assemblies` names. Of `libraries`, only the `[RowOf]` marks are read, not the code.
    /// </summary>
    public static List<CodeId> In(IEnumerable<string> libraries, params string[] assemblies)
    {
        // All marks must be known before any code is followed, since a method in one assembly may
        // call a marked method in another.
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
            // `Constants` and `Calls` are lazy and read from the open assembly. `AddRange` runs
            // them to the end here, before `code` is disposed.
            found.AddRange(code.Constants());
            found.AddRange(code.Code.MethodDefinitions.SelectMany(method => code.Calls(method, marks)));
        }
        return found;
    }

    /// <summary>
    /// Adds this assembly's marked parameters to `marks`, under the method's name from `NameOf`,
    /// which a call from another assembly gives too. Sequence numbers count parameters from 1, so
    /// subtracting one gives the place among the arguments: the second parameter becomes 1. `this`
    /// is not counted.
    /// </summary>
    private void CollectMarks(Dictionary<string, (int, string)[]> marks)
    {
        foreach (var handle in Code.MethodDefinitions)
        {
            var method = Code.GetMethodDefinition(handle);
            var marked = method
                .GetParameters()
                .Select(Code.GetParameter)
                .Select(parameter => (parameter.SequenceNumber - 1, TableOf(parameter.GetCustomAttributes())))
                .Where(parameter => parameter.Item2 is not null)
                .ToArray();
            if (marked.Length > 0)
                marks[NameOf(handle)] = marked!;
        }
    }

    private IEnumerable<CodeId> Constants()
    {
        foreach (var field in Code.FieldDefinitions.Select(Code.GetFieldDefinition))
        {
            if (TableOf(field.GetCustomAttributes()) is not { } table || field.GetDefaultValue().IsNil)
                continue;
            var constant = Code.GetConstant(field.GetDefaultValue());
            if (
                constant.TypeCode == ConstantTypeCode.String
                && Code.GetBlobReader(constant.Value).ReadConstant(constant.TypeCode) is string { Length: > 0 } key
            )
                yield return new CodeId(table, key, $"{NameOf(field.GetDeclaringType())}.{Code.GetString(field.Name)}", 0);
        }
    }

    private IEnumerable<CodeId> Calls(MethodDefinitionHandle handle, Dictionary<string, (int Parameter, string Table)[]> marks)
    {
        var method = Code.GetMethodDefinition(handle);
        // An abstract or external method has no body, and its address is 0.
        if (method.RelativeVirtualAddress == 0)
            yield break;
        var found = new List<(int Offset, string Table, string Key)>();
        Follow(BodyOf(method), marks, _tableOfGetter.GetValueOrDefault(handle), found);
        foreach (var (offset, table, key) in found)
        {
            var (file, line) = PlaceOf(handle, offset);
            yield return new CodeId(table, key, file, line);
        }
    }

    // Follows the texts that a method's code puts on the stack, and adds those that are used as a row's key to `found`. Where branches
    // meet, a place on the stack may hold one of several texts: they are joined, one a line. `returned` is the table whose keys the method
    // returns, if any. Of such a method, texts stored in variables are added too, since they may be returned later.
    private void Follow(
        BlobReader il,
        Dictionary<string, (int Parameter, string Table)[]> marks,
        string? returned,
        List<(int, string, string)> found
    )
    {
        // One entry for each value on the evaluation stack, the top one last. Null is a value
        // whose text is not known. `stackAtTarget` keeps, for each offset that an earlier
        // instruction jumps to, the stack as it was at the jump.
        var stack = new List<string?>();
        var stackAtTarget = new Dictionary<int, List<string?>>();
        while (il.RemainingBytes > 0)
        {
            // Stacks that jumps brought here are joined before the instruction is read. For
            // `Show(flag ? "a" : "b")`, the branch that loads "b" jumps to the call and leaves
            // ["b"] waiting there. The other branch arrives with ["a"], so the call sees "a" and
            // "b" on two lines of one entry, and `Find` adds both.
            var offset = il.Offset;
            if (stackAtTarget.Remove(offset, out var other))
                Join(stack, other);
            var code = NextCode(ref il);
            if (code.OperandType is OperandType.InlineMethod)
            {
                var target = MetadataTokens.EntityHandle(il.ReadInt32());
                // `ldftn` and `ldvirtftn` name a method without calling it, so no arguments are
                // taken or checked. `ldvirtftn` does take the object.
                if (code == OpCodes.Jmp || code == OpCodes.Ldftn || code == OpCodes.Ldvirtftn)
                {
                    if (code == OpCodes.Ldvirtftn)
                        Pop(stack, 1);
                    stack.Add(null);
                    continue;
                }
                // The arguments are the topmost entries. With 3 entries and 2 parameters, `first`
                // is 1 and parameter 0 is at index 1. The range check below covers a followed
                // stack that holds fewer entries than the call has parameters.
                var (parameters, hasThis, returns) = ShapeOf(target);
                var first = stack.Count - parameters;
                if (marks.TryGetValue(NameOf(target), out var marked))
                    foreach (var (parameter, table) in marked)
                        if (first + parameter >= 0 && first + parameter < stack.Count)
                            Find(offset, table, stack[first + parameter]);
                // A constructor's signature has a `this` and returns nothing, but `newobj` takes
                // no object from the stack and leaves the new one there. Both conditions exist for
                // that.
                Pop(stack, parameters + (hasThis && code != OpCodes.Newobj ? 1 : 0));
                if (returns || code == OpCodes.Newobj)
                    stack.Add(null);
                continue;
            }

            // This must come before the instruction takes its value, while the text is still on
            // top.
            if (returned is not null && (code == OpCodes.Ret || code.Name!.StartsWith("stloc", StringComparison.Ordinal)))
                Find(offset, returned, stack.LastOrDefault());
            // `dup` leaves the original in place and adds one copy, so it takes nothing below and
            // gives one entry instead of two.
            var copied = code == OpCodes.Dup ? stack.LastOrDefault() : null;
            var text = code == OpCodes.Ldstr ? Code.GetUserString((UserStringHandle)MetadataTokens.Handle(il.ReadInt32())) : copied;
            var jump = code.OperandType switch
            {
                OperandType.ShortInlineBrTarget => il.ReadSByte(),
                OperandType.InlineBrTarget => il.ReadInt32(),
                _ => 0,
            };
            // The operands of `ldstr` and of branches have been read above. The others are skipped
            // here, so that from now on `il.Offset` is the start of the next instruction.
            if (code != OpCodes.Ldstr && code.OperandType is not (OperandType.ShortInlineBrTarget or OperandType.InlineBrTarget))
                Skip(ref il, code);
            if (code != OpCodes.Dup)
                Pop(stack, Taken(code.StackBehaviourPop));
            // A jump counts from the end of its instruction: a two-byte branch at offset 10 with
            // distance 5 leads to 12 + 5 = 17. Only forward jumps are kept, because the target of
            // a backward one has already been read.
            if (jump > 0)
            {
                if (stackAtTarget.TryGetValue(il.Offset + jump, out var waiting))
                    Join(waiting, stack);
                else
                    stackAtTarget[il.Offset + jump] = [.. stack];
            }
            // The next instruction is not reached from this one. The stack must be empty there, so
            // that `Join` takes over the stack of a jump that leads to it.
            if (code.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw)
            {
                stack.Clear();
                continue;
            }
            for (var i = code == OpCodes.Dup ? 1 : Given(code.StackBehaviourPush); i > 0; i--)
                stack.Add(text);
        }

        void Find(int offset, string table, string? keys) =>
            found.AddRange((keys ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(key => (offset, table, key)));
    }

    /// <summary>
    /// Changes `stack` in place. An empty one takes over the other's entries, and stacks of
    /// different heights are left as they are. Joining a null with "a" gives an empty line and "a",
    /// and `Find` drops the empty line.
    /// </summary>
    private static void Join(List<string?> stack, List<string?> other)
    {
        if (stack.Count == 0)
            stack.AddRange(other);
        else if (stack.Count == other.Count)
            for (var i = 0; i < stack.Count; i++)
                if (stack[i] != other[i])
                    stack[i] = $"{stack[i]}\n{other[i]}";
    }

    /// <summary>
    /// Takes no more than there is: taking 3 from a stack of 2 empties it.
    /// </summary>
    private static void Pop(List<string?> stack, int count) =>
        stack.RemoveRange(Math.Max(0, stack.Count - count), Math.Min(count, stack.Count));

    /// <summary>
    /// Tells how many values an instruction takes. Calls do not come here, since their number
    /// depends on the signature. Behaviours not named here count as two, such as the `Pop1_pop1` of
    /// `add`.
    /// </summary>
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

    /// <summary>
    /// Returns the table that a `[RowOf]` mark names, or null without such a mark, which callers
    /// take as "not marked". The attribute is known by its class name and its single constructor
    /// parameter, whatever its namespace.
    /// </summary>
    private string? TableOf(CustomAttributeHandleCollection attributes)
    {
        foreach (var attribute in attributes.Select(Code.GetCustomAttribute))
        {
            if (!NameOf(attribute.Constructor).EndsWith(".RowOfAttribute..ctor/1", StringComparison.Ordinal))
                continue;
            var value = Code.GetBlobReader(attribute.Value);
            // The value starts with a two-byte marker, and the constructor's argument follows it.
            value.ReadUInt16();
            return value.ReadSerializedString();
        }
        return null;
    }
}
