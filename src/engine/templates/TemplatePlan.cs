/*
 * Flattens a tree of drafts into two arrays in which positions stand for links, so that objects
 * can be made from it repeatedly. TemplateReader must have numbered the drafts and resolved their
 * references before it calls the constructor, which copies their values. Below adds the lists of
 * components that the file did not give itself.
 */
using System.Numerics;

namespace Engine;

/// <summary>A template or scene in the form from which its objects are made. All names in it are resolved.</summary>
internal sealed class TemplatePlan
{
    /// <summary>
    /// `Parent` is a position in `Objects`, or -1 for a root. The components are `PartCount`
    /// entries of `Parts` from `FirstPart` on: a root with two and its child with one give 0 and 2,
    /// then 2 and 1.
    /// </summary>
    internal readonly record struct ObjectPlan(
        int Parent,
        string Name,
        string Tag,
        int Layer,
        bool Active,
        Vector3 At,
        Quaternion Rotation,
        Vector3 Scale,
        RectPlan? Rect,
        int FirstPart,
        int PartCount
    );

    internal sealed record RectPlan(Vector2? Size, Vector2? Pivot, Vector4? Anchor);

    internal readonly record struct PartPlan(TemplateType Type, MemberValue[] Members);

    public readonly ObjectPlan[] Objects;
    public readonly PartPlan[] Parts;
    public readonly IReadOnlyList<AssetValue> Assets;
    public readonly IReadOnlyList<string> Files;

    public TemplatePlan(
        List<(ObjectDraft Draft, int Parent)> objects,
        List<PartDraft> parts,
        IReadOnlyList<AssetValue> assets,
        IReadOnlyList<string> files
    )
    {
        Assets = assets;
        Files = files;
        Objects =
        [
            .. objects.Select(one => new ObjectPlan(
                one.Parent,
                one.Draft.Name,
                one.Draft.Tag,
                one.Draft.Layer,
                one.Draft.Active,
                one.Draft.At,
                Geometry.Rotation(one.Draft.Angle),
                one.Draft.Scale,
                RectOf(one.Draft),
                one.Draft.Parts.Count > 0 ? one.Draft.Parts[0].Index : 0,
                one.Draft.Parts.Count
            )),
        ];
        Parts = [.. parts.Select(part => new PartPlan(part.Type, [.. part.Members, .. Below(part)]))];
        foreach (var part in Parts)
            part.Type.Rehearse();
    }

    /// <summary>
    /// Null when the draft sets none of the three; otherwise those not set stay null in the plan.
    /// </summary>
    private static RectPlan? RectOf(ObjectDraft draft) =>
        draft.Size is null && draft.Pivot is null && draft.Anchor is null ? null : new RectPlan(draft.Size, draft.Pivot, draft.Anchor);

    /// <summary>
    /// Fills each `IsBelow` member that was not set with the fitting components, and with an empty
    /// list when there are none.
    /// </summary>
    private static IEnumerable<MemberValue> Below(PartDraft part)
    {
        foreach (var member in part.Type.Marked)
        {
            if (!member.IsBelow || part.Members.Any(one => one.Member == member) || ListMaker.For(member.Type) is not { } list)
                continue;
            var found = new List<PlanValue>();
            Collect(part.Owner, list.ItemType, found);
            yield return new MemberValue(member, new ListValue(list, [.. found]));
        }
    }

    /// <summary>
    /// Starts with the owner's own components, so one can even find itself, then goes depth first,
    /// in the order in which the objects were numbered.
    /// </summary>
    private static void Collect(ObjectDraft draft, Type type, List<PlanValue> found)
    {
        foreach (var part in draft.Parts)
            if (type.IsAssignableFrom(part.Type.Type))
                found.Add(ReferenceValue.To(draft, part));
        foreach (var child in draft.Children)
            Collect(child, type, found);
    }
}
