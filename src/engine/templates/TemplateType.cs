using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// A class that content files can name: makes objects of it and sets their members. Generated code lists these classes for each assembly.
/// </summary>
public sealed class TemplateType
{
    /// <summary>Given instead of a member's number, it makes `access` touch all private members; see `Rehearse`.</summary>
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
    /// `access` takes an object, a member's number and a value, and sets the member. Given null, it makes a new object. `names` are the
    /// members' names, in the order of their numbers.
    /// </summary>
    public TemplateType(Type type, string names, Func<object?, int, object?, object?> access)
    {
        Type = type;
        _names = names;
        _access = access;
    }

    public Type Type { get; }

    /// <summary>Members with `[Required]` or `[Below]`, inherited ones too.</summary>
    public IReadOnlyList<TemplateMember> Marked =>
        _marked ??= [.. Base?.Marked ?? [], .. Members.Values.Where(member => member.IsRequired || member.IsBelow)];

    /// <summary>All members that can be set, inherited ones too.</summary>
    public IEnumerable<TemplateMember> All => Members.Values.Concat(Base?.All ?? []);

    /// <summary>The nearest base class that content files can name, too; null when there is none.</summary>
    public TemplateType? Base
    {
        get
        {
            if (_isBaseKnown)
                return _base;
            // Several threads may search at the same time, so the result is stored only when it is complete.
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

    /// <summary>Makes an object. Null when the class is abstract, or its constructor has parameters.</summary>
    public object? New() => _access(null, -1, null);

    /// <summary>
    /// Touches all private members once. The runtime prepares the access to such a member when it is first used, which takes longer than
    /// all else in making an object. Threads that read templates call this, so that the game need not wait for it later. They also look up
    /// what the frame loop needs to know of a component.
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

    /// <summary>Returns why a member cannot be set, for the message.</summary>
    public string WhyNot(string name)
    {
        return Info(name) is { } member
            ? $"{Type.Name}.{name} cannot be set here: a {TextValues.Name(MemberType(member))} has no form in content files, or one of the two is private or read-only"
            : $"{Type.Name} has no '{name}'";
    }

    // Several threads may do this at the same time; all of them then use the members that were stored first.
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

    // Looks into base classes, too, since `_names` also has the members of a generic base class.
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

    // Kept only once it is needed: with the info of one member, the runtime also keeps that of all others of the class.
    private MemberInfo Info => _info ??= _owner.Info(Name)!;

    /// <summary>
    /// Returns an action that sets the member, for use in many frames. For a property, it does not box the value each time, as `Set` does.
    /// </summary>
    /// <typeparam name="T">The member's own type.</typeparam>
    public Action<T> SetterOf<T>(object target) =>
        Info is PropertyInfo { SetMethod: { } setter } ? setter.CreateDelegate<Action<T>>(target) : value => Set(target, value);

    /// <summary>
    /// Returns the member's value. This is slow, and only there for taking a default from a new object when a changed file no longer sets
    /// the member.
    /// </summary>
    internal object? Read(object target) => Info is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)Info).GetValue(target);
}
