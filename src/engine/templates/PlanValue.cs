namespace Engine;

/// <summary>What a member is set to, as told by a content file. Made into the value itself for each new object.</summary>
internal abstract class PlanValue
{
    /// <summary>The value for one making; references are looked up among its objects and parts.</summary>
    public abstract object? Make(Making? making);
}

/// <summary>Shared by all objects: numbers, texts and whatever else never changes.</summary>
internal sealed class ConstantValue(object? value) : PlanValue
{
    public override object? Make(Making? making) => value;
}

/// <summary>An object or component of the same template.</summary>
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

/// <summary>An asset, held by whatever the plan is of.</summary>
internal sealed class AssetValue(Type type, string address) : PlanValue
{
    private AssetEntry? _entry;

    /// <summary>Templates may name one another in a ring, so nobody waits for them.</summary>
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
    // Of numbers and texts thousands of trees have the same one.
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

/// <summary>An object of its own inside a member.</summary>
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
