namespace Verdanth;

/// <summary>
/// Keeps a view for later use. Views are pooled, so this one may show another object by then; `View` is null in that case.
/// </summary>
public readonly struct ViewRef(FieldObjectBase view)
{
    private readonly int _use = view.Use.Number;

    /// <summary>The view, or null once it no longer shows the same object.</summary>
    public FieldObjectBase? View => view is { IsDead: false, IsDeinitializing: false } && view.Use.Number == _use ? view : null;
}
