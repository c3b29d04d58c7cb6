namespace Engine;

/// <summary>Fades everything at and below its object together. Alpha 0 draws nothing, and is still hit.</summary>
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

    /// <summary>False lets fingers through to what lies behind.</summary>
    public bool Touchable { get; set; } = true;

    internal override void Join() => Owner.MakeRect();

    protected internal override void OnActivated() => Redraw();

    protected internal override void OnDeactivated() => Redraw();

    private void Redraw() => Owner.Rect?.Canvas?.RedrawAll();
}
