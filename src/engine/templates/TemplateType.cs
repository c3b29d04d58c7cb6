using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// A class that content files may name: makes objects of it and knows its members. Generated code lists them for each assembly.
/// </summary>
public sealed class TemplateType
{
    /// <summary>Given in a member's place, it asks to touch all members that only the runtime itself can reach.</summary>
    public const int Rehearsal = -1;

    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly Func<object?, int, object?, object?> _access;
    private readonly string _names;
    private Dictionary<string, TemplateMember>? _members;
    private TemplateMember[]? _marked;
    private TemplateType? _base;
    private volatile bool _isBaseKnown;
    private bool _isRehearsed;

    /// <summary>
    /// `access` makes an object when it gets none, else sets the member of that number; `names` are the members' names in that order.
    /// </summary>
    public TemplateType(Type type, string names, Func<object?, int, object?, object?> access)
    {
        Type = type;
        _names = names;
        _access = access;
    }

    public Type Type { get; }

    /// <summary>Members that are `[Required]` or `[Below]`, inherited ones too.</summary>
    public IReadOnlyList<TemplateMember> Marked =>
        _marked ??= [.. Base?.Marked ?? [], .. Members.Values.Where(member => member.IsRequired || member.IsBelow)];

    /// <summary>Everything that can be set, inherited members too.</summary>
    public IEnumerable<TemplateMember> All => Members.Values.Concat(Base?.All ?? []);

    /// <summary>The nearest base class that is listed too.</summary>
    public TemplateType? Base
    {
        get
        {
            if (_isBaseKnown)
                return _base;
            // Several threads may search at a time, so none may see another's search half done.
            TemplateType? found = null;
            for (var type = Type.BaseType; type is not null && found is null; type = type.BaseType)
                found = TemplateTypes.Of(type);
            _base = found;
            _isBaseKnown = true;
            return found;
        }
    }

    private Dictionary<string, TemplateMember> Members => _members ?? LookUpMembers();

    public bool CanMake => !Type.IsAbstract && Type.GetConstructor(Own, Type.EmptyTypes) is not null;

    /// <summary>Null when the class cannot be made: it is abstract, or its constructor wants something.</summary>
    public object? New() => _access(null, -1, null);

    /// <summary>
    /// The runtime writes the way to a private member when it is first used, which takes longer than all else in making an object. Whoever
    /// reads a template beside the game has it done there, and finds out what the frame loop needs to know of a component.
    /// </summary>
    internal void Rehearse()
    {
        if (_isRehearsed || Type.IsAbstract)
            return;
        _isRehearsed = true;
        var unmade = RuntimeHelpers.GetUninitializedObject(Type);
        for (var type = this; type is not null; type = type.Base)
            type._access(unmade, Rehearsal, null);
        if (unmade is Component)
            ComponentKind.Of(Type);
    }

    public TemplateMember? Member(string name) => Members.GetValueOrDefault(name) ?? Base?.Member(name);

    /// <summary>Why a member cannot be set, for the message.</summary>
    public string WhyNot(string name)
    {
        return Info(name) is { } member
            ? $"{Type.Name}.{name} cannot be set here: a {TextValues.Name(MemberType(member))} has no form in content files, or one of the two is private or read-only"
            : $"{Type.Name} has no '{name}'";
    }

    // Several threads may come here at a time, and all need the same members.
    private Dictionary<string, TemplateMember> LookUpMembers()
    {
        var members = _names
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select((name, number) => new TemplateMember(this, number, Info(name)!))
            .ToDictionary(member => member.Name);
        return Interlocked.CompareExchange(ref _members, members, null) ?? members;
    }

    internal void Set(object target, int member, object? value) => _access(target, member, value);

    internal static Type MemberType(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    // Members of a generic base class are listed with the class below it.
    internal MemberInfo? Info(string name)
    {
        for (var type = Type; type is not null; type = type.BaseType)
        {
            if (type.GetField(name, Own) is { } field)
                return field;
            if (type.GetProperty(name, Own) is { } property)
                return property;
        }
        return null;
    }

    public override string ToString() => Type.Name;
}

/// <summary>A field or property that content files can set.</summary>
public sealed class TemplateMember
{
    private readonly TemplateType _owner;
    private readonly int _number;
    private MemberInfo? _info;

    internal TemplateMember(TemplateType owner, int number, MemberInfo info)
    {
        _owner = owner;
        _number = number;
        Name = info.Name;
        Type = TemplateType.MemberType(info);
        IsRequired = info.IsDefined(typeof(RequiredAttribute));
        IsBelow = info.IsDefined(typeof(BelowAttribute));
        RowOf = info.GetCustomAttribute<RowOfAttribute>()?.Table;
    }

    public string Name { get; }
    public Type Type { get; }
    public bool IsRequired { get; }
    public bool IsBelow { get; }
    public string? RowOf { get; }

    public void Set(object target, object? value) => _owner.Set(target, _number, value);

    // Kept only where something asks for it: with one member the runtime keeps what it has found out about all others of its class.
    private MemberInfo Info => _info ??= _owner.Info(Name)!;

    /// <summary>For setting it in many frames: a property takes the value as it is, where `Set` makes an object of it each time.</summary>
    /// <typeparam name="T">The member's own type.</typeparam>
    public Action<T> SetterOf<T>(object target) =>
        Info is PropertyInfo { SetMethod: { } setter } ? setter.CreateDelegate<Action<T>>(target) : value => Set(target, value);

    /// <summary>Slow: only for taking a default from a new object when a changed file no longer sets the member.</summary>
    internal object? Read(object target) => Info is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)Info).GetValue(target);
}
