namespace Engine;

/// <summary>
/// Fades everything at and below its object together. With alpha 0 nothing is drawn, but everything can still be touched.
/// </summary>
public sealed class AlphaGroup : Component
{
    private float _alpha = 1;

    public float Alpha
    {
        get => _alpha;
        set
        {
            if (_alpha == value)
                return;
            _alpha = value;
            if (IsActive)
                Redraw();
        }
    }

    /// <summary>Whether the objects can be touched. False lets touches through to what lies behind.</summary>
    public bool Touchable { get; set; } = true;

    internal override void Join() => Owner.MakeRect();

    protected internal override void OnActivated() => Redraw();

    protected internal override void OnDeactivated() => Redraw();

    private void Redraw() => Owner.Rect?.Canvas?.RedrawAll();
}
