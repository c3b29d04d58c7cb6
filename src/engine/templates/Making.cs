/*
 * Builds live objects from a plan in two passes. `MakeNext` makes one object per call, so a caller
 * can spread the work over frames; `SetMembers` must follow once it has returned false, because
 * member values may refer to any object or component by its plan index. `Make` runs both passes at
 * once and then places the root, while `Restore` only arranges an existing root again.
 */
using System.Numerics;

namespace Engine;

/// <summary>Makes the objects of one instance of a template or scene. They come into the tree only when all members are set.</summary>
internal sealed class Making(TemplatePlan plan)
{
    private int _next;

    public readonly SceneObject[] Objects = new SceneObject[plan.Objects.Length];
    /// <summary>
    /// Has the same indexes as the plan's parts. An entry stays null when its component could not
    /// be made, and references to it then give null.
    /// </summary>
    public readonly Component?[] Parts = new Component?[plan.Parts.Length];

    /// <summary>Makes the next object with its components; false when all are there.</summary>
    public bool MakeNext()
    {
        if (_next == Objects.Length)
            return false;
        var index = _next++;
        ref readonly var draft = ref plan.Objects[index];
        var made = Objects[index] = SceneObject.Detached(draft.Name, draft.Active);
        made.Tag = draft.Tag;
        made.Layer = draft.Layer;
        Arrange(made, draft, null);
        // A parent must come before its children in the plan, or its entry here would still be
        // null.
        if (draft.Parent >= 0)
            made.Place(Objects[draft.Parent]);
        for (var part = draft.FirstPart; part < draft.FirstPart + draft.PartCount; part++)
        {
            if (plan.Parts[part].Type.New() is Component component)
                Parts[part] = made.Add(component);
            else
                Log.Error($"{made.Path}: a {plan.Parts[part].Type} cannot be made");
        }
        return true;
    }

    public void SetMembers()
    {
        for (var part = 0; part < Parts.Length; part++)
        {
            if (Parts[part] is not { } component)
                continue;
            foreach (var (member, value) in plan.Parts[part].Members)
            {
                // Each member has its own try, so one that fails is logged and the others are
                // still set.
                try
                {
                    member.Set(component, value.Make(this));
                }
                catch (Exception e)
                {
                    Log.Exception(e, $"{component}.{member.Name}");
                }
            }
        }
    }

    /// <summary>Destroys the objects that were made so far.</summary>
    public void GiveUp()
    {
        // Only roots are destroyed directly, since the other objects were placed below them.
        for (var i = 0; i < _next; i++)
            if (plan.Objects[i].Parent < 0)
                Objects[i].DestroyNow();
    }

    public static SceneObject Make(TemplatePlan plan, SceneObject? parent, Vector3? at, bool shown)
    {
        var making = new Making(plan);
        while (making.MakeNext()) { }
        making.SetMembers();
        var root = making.Objects[0];
        if (at is { } place)
            root.LocalPosition = place;
        // This comes before `Place`, so that a hidden object is already inactive when it enters
        // the tree.
        if (!shown)
            root.Active = false;
        root.Place(parent);
        if (!shown)
            root.CreateHidden();
        return root;
    }

    /// <summary>Puts a pooled object back to where a new one would be.</summary>
    public static void Restore(SceneObject made, TemplatePlan plan, SceneObject? parent, Vector3? at)
    {
        made.SetParent(parent, keepWorld: false);
        Arrange(made, plan.Objects[0], at);
    }

    private static void Arrange(SceneObject made, in TemplatePlan.ObjectPlan draft, Vector3? at)
    {
        made.LocalPosition = at ?? draft.At;
        made.LocalRotation = draft.Rotation;
        made.LocalScale = draft.Scale;
        if (draft.Rect is not { } given)
            return;
        var rect = made.MakeRect();
        // The first two numbers are the lower corner, the last two the upper one: (0, 1, 1, 1)
        // gives a minimum of (0, 1) and a maximum of (1, 1).
        if (given.Anchor is { } anchor)
            (rect.AnchorMin, rect.AnchorMax) = (new Vector2(anchor.X, anchor.Y), new Vector2(anchor.Z, anchor.W));
        if (given.Pivot is { } pivot)
            rect.Pivot = pivot;
        if (given.Size is { } size)
            rect.Extra = size;
    }
}
