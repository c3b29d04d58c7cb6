/*
 * Applies three rules to each method body of an assembly: a question shows nothing, only listed
 * classes create a `ListenerObserver`, and an override of a window's hook calls its base. `Check`
 * lists the method's calls once and tests them by name, and `NeedsBaseCall` climbs the base
 * classes for the third rule. The class and method names are texts compared with those from
 * `NameOf`, so they must follow when something in the game is renamed, or a rule no longer
 * applies.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Text.RegularExpressions;

namespace Cook.Code;

/// <summary>A place in the game's code that breaks one of the project's habits.</summary>
public sealed record BrokenHabit(string File, int Line, string Cause);

/// <summary>Checks compiled code for those habits of `CONTRIBUTING.md` that can be seen in it.</summary>
public sealed partial class Habits : CompiledCode
{
    /// <summary>
    /// The class where the search for an inherited hook ends.
    /// </summary>
    private const string WindowClass = "Verdanth.UIBase";

    // Methods that show something to the player. A method that only answers a question (`Is...`, `Can...`) must not call them.
    private static readonly string[] ShowingMethods = ["Verdanth.UIToastManager.ShowToast/", "Verdanth.UIManager.OpenPopup"];

    // Classes that may still create a `ListenerObserver`, since they are older than `Signal`, which took its place.
    private static readonly string[] ClassesWithObservers =
    [
        "Verdanth.CameraManager",
        "Verdanth.ContentsManager",
        "Verdanth.FieldObjectContextManager",
        "Verdanth.FieldObjectManager",
        "Verdanth.TroopManager",
        "Verdanth.UIRewardBoxBase",
    ];

    private Habits(string assembly)
        : base(assembly) { }

    public static List<BrokenHabit> BrokenIn(string assembly)
    {
        using var code = new Habits(assembly);
        // The list is filled here, while the assembly is still open.
        return [.. code.Code.MethodDefinitions.SelectMany(code.Check)];
    }

    private IEnumerable<BrokenHabit> Check(MethodDefinitionHandle handle)
    {
        var method = Code.GetMethodDefinition(handle);
        if (method.RelativeVirtualAddress == 0)
            yield break;
        var name = Code.GetString(method.Name);
        var owner = NameOf(method.GetDeclaringType());
        var calls = CallsOf(method);
        var parameters = ShapeOf(handle).Parameters;
        // `Find` gives an empty tuple when nothing matches, so a null `Method` means no such call.
        // The names are compared as beginnings: the one that ends in a slash fits any number of
        // parameters, the other fits longer method names too.
        if (
            Question().IsMatch(name)
            && ReturnsBool(method)
            && calls.Find(call => ShowingMethods.Any(call.Method.StartsWith)) is { Method: not null } shown
        )
            yield return Broken(shown.Offset, $"{name} is a question, and shows something: give a refusal, and let whoever acts show it");
        // The dot after the class name keeps out classes whose names merely begin the same way.
        if (
            calls.Find(static call =>
                call.Code == OpCodes.Newobj && call.Method.StartsWith("Verdanth.ListenerObserver.", StringComparison.Ordinal)
            )
                is { Method: not null } made
            && !ClassesWithObservers.Contains(owner)
        )
            yield return Broken(made.Offset, "new events are a Signal, not a ListenerObserver");
        // `base.X()` is compiled to `call`, whereas a virtual call to another object is `callvirt`
        // and does not count. The class is not compared, only the name and the number of
        // parameters. Offset 0 places the finding at the method's start.
        if (
            NeedsBaseCall(method, name, parameters)
            && !calls.Exists(call => call.Code == OpCodes.Call && call.Method.EndsWith($".{name}/{parameters}", StringComparison.Ordinal))
        )
            yield return Broken(0, $"{name} leaves out what its base does: call base.{name}");

        BrokenHabit Broken(int offset, string cause)
        {
            var (file, line) = PlaceOf(handle, offset);
            return new BrokenHabit(file, line, cause);
        }
    }

    // True when the method overrides a window's hook, such as `HandleOpen` or `SubscribeEvents`, whose inherited version does something.
    // The override must then call its base.
    private bool NeedsBaseCall(MethodDefinition method, string name, int parameters)
    {
        // An override is virtual without `NewSlot`. A method that introduces a new virtual has
        // both.
        if (
            (method.Attributes & (MethodAttributes.Virtual | MethodAttributes.NewSlot)) != MethodAttributes.Virtual
            || !Hook().IsMatch(name)
        )
            return false;
        // An empty method is a single `ret`, one byte long, so a longer body does something. One
        // such body anywhere on the way up to the window class is enough.
        var works = false;
        for (var type = BaseOf(method.GetDeclaringType()); !type.IsNil; type = BaseOf(type))
        {
            var inherited = Code.GetTypeDefinition(type)
                .GetMethods()
                .FirstOrDefault(one =>
                    Code.StringComparer.Equals(Code.GetMethodDefinition(one).Name, name) && ShapeOf(one).Parameters == parameters
                );
            if (!inherited.IsNil && Code.GetMethodDefinition(inherited) is { RelativeVirtualAddress: not 0 } body)
                works |= BodyOf(body).Length > 1;
            // The window class must declare the hook itself. A method first introduced by a class
            // below it is not held to this rule.
            if (NameOf(type) == WindowClass)
                return works && !inherited.IsNil;
        }
        return false;
    }

    /// <summary>
    /// Returns the base class, or nil when there is none or it is in another assembly, which ends
    /// the climb in `NeedsBaseCall`.
    /// </summary>
    private TypeDefinitionHandle BaseOf(TypeDefinitionHandle type)
    {
        var handle = Code.GetTypeDefinition(type).BaseType;
        if (handle.Kind == HandleKind.TypeSpecification)
        {
            // For a generic base, the signature has two leading values, the kind of type and class
            // or struct, before the class itself.
            var generic = Code.GetBlobReader(Code.GetTypeSpecification((TypeSpecificationHandle)handle).Signature);
            generic.ReadSignatureTypeCode();
            generic.ReadCompressedInteger();
            handle = generic.ReadTypeHandle();
        }
        return handle.Kind == HandleKind.TypeDefinition ? (TypeDefinitionHandle)handle : default;
    }

    /// <summary>
    /// The return type comes after the parameter count, and after the count of type parameters if
    /// the method is generic.
    /// </summary>
    private bool ReturnsBool(MethodDefinition method)
    {
        var signature = Code.GetBlobReader(method.Signature);
        if (signature.ReadSignatureHeader().IsGeneric)
            signature.ReadCompressedInteger();
        signature.ReadCompressedInteger();
        return signature.ReadSignatureTypeCode() == SignatureTypeCode.Boolean;
    }

    /// <summary>
    /// The capital letter must follow at once: `HandleOpen` is a hook, `Handler` is not.
    /// </summary>
    [GeneratedRegex("^(Handle|Cache|Subscribe|Unsubscribe)[A-Z]")]
    private static partial Regex Hook();

    /// <summary>
    /// `get_` includes the getters of properties. `IsOpen` and `get_CanBuy` are questions, but
    /// `Island` is not, since a small letter follows `Is`.
    /// </summary>
    [GeneratedRegex("^(get_)?(Is|Are|Has|Have|Can|May|Check|Needs)[A-Z]")]
    private static partial Regex Question();
}
