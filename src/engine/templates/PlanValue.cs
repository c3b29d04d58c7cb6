namespace Engine;

/// <summary>A member's value as a content file describes it. The value itself is made for each new object.</summary>
internal abstract class PlanValue
{
    /// <summary>Returns the value for the objects that `making` makes; references are looked up among them.</summary>
    public abstract object? Make(Making? making);
}

/// <summary>A value that all objects share, since it never changes: a number, a text or the like.</summary>
internal sealed class ConstantValue(object? value) : PlanValue
{
    public override object? Make(Making? making) => value;
}

/// <summary>A reference to an object or component of the same template.</summary>
internal sealed class ReferenceValue : PlanValue
{
    private int _object = -1,
        _part = -1;

    public static ReferenceValue To(ObjectDraft target, PartDraft part)
    {
        var reference = new ReferenceValue();
        reference.PointTo(target, part);
        return reference;
    }

    public void PointTo(ObjectDraft target, PartDraft? part)
    {
        if (part is null)
            _object = target.Index;
        else
            _part = part.Index;
    }

    public override object? Make(Making? making)
    {
        if (_part >= 0)
            return making!.Parts[_part];
        return _object >= 0 ? making!.Objects[_object] : null;
    }
}

/// <summary>An asset. It stays loaded as long as the template, scene or settings that name it.</summary>
internal sealed class AssetValue(Type type, string address) : PlanValue
{
    private AssetEntry? _entry;

    /// <summary>
    /// Loads the asset for `user`, which names it. Templates may name one another in a circle, so `user` does not wait for them.
    /// </summary>
    public void Require(AssetEntry user) => _entry = user.Require(type, address, first: type != typeof(Template));

    public override object? Make(Making? making)
    {
        if (_entry is null)
            return null;
        AssetStore.Current.Force(_entry);
        return type.IsInstanceOfType(_entry.Value) ? _entry.Value : null;
    }
}

internal sealed class ListValue(ListMaker maker, PlanValue[] items) : PlanValue
{
    public override object Make(Making? making)
    {
        var made = new object?[items.Length];
        for (var i = 0; i < made.Length; i++)
            made[i] = items[i].Make(making);
        return maker.Make(made);
    }
}

internal sealed class MapValue(MapMaker maker, object[] keys, PlanValue[] items) : PlanValue
{
    // A map of numbers and texts is made once for all objects, of which there may be thousands.
    private readonly bool _isShared = items.Length > 0 && Array.TrueForAll(items, static item => item is ConstantValue);
    private object? _shared;

    public override object Make(Making? making) => _shared ?? MakeNew(making);

    private object MakeNew(Making? making)
    {
        var made = new object?[items.Length];
        for (var i = 0; i < made.Length; i++)
            made[i] = items[i].Make(making);
        var map = maker.Make(keys, made, _isShared);
        if (_isShared)
            _shared = map;
        return map;
    }
}

/// <summary>An object that a content file describes inside a member of another object.</summary>
internal sealed class InlineValue(TemplateType type, List<MemberValue> members) : PlanValue
{
    public override object Make(Making? making)
    {
        var made = type.New()!;
        foreach (var (member, value) in members)
            member.Set(made, value.Make(making));
        return made;
    }
}

internal readonly record struct MemberValue(TemplateMember Member, PlanValue Value);
