namespace Verdanth;

/// <summary>A view, kept for later. Views are pooled: by then it may show another object, and is no longer the one that was meant.</summary>
public readonly struct ViewRef(FieldObjectBase view)
{
    private readonly int _use = view.Use.Number;

    /// <summary>Null once its object has left it.</summary>
    public FieldObjectBase? View => view is { IsDead: false, IsDeinitializing: false } && view.Use.Number == _use ? view : null;
}
