namespace Engine;

/// <summary>A component that takes part in the layout of its object.</summary>
public abstract class LayoutPart : Component
{
    public LayoutRect Rect => Owner.MakeRect();

    // For property setters, which may run before the component is added to an object.
    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (OwnerOrNull?.Rect is { } rect)
            Layouts.Request(rect);
    }

    protected internal sealed override void OnActivated() => Layouts.Request(Rect);

    protected internal sealed override void OnDeactivated()
    {
        if (Owner.ActiveInTree)
            Layouts.Request(Rect);
    }
}

/// <summary>Gives its object the size that the content prefers: that of its text, or of its row, column or grid.</summary>
public sealed class Fitter : LayoutPart
{
    private bool _width,
        _height = true;

    public bool Width
    {
        get => _width;
        set => Set(ref _width, value);
    }
    public bool Height
    {
        get => _height;
        set => Set(ref _height, value);
    }

    internal override void Join() => Rect.Fitter = this;

    internal override void Leave() => Rect.Fitter = null;
}

/// <summary>Tells a row, column or grid how to place this object.</summary>
public sealed class LayoutHint : LayoutPart
{
    private float _width = -1,
        _height = -1;
    private bool _ignore;

    /// <summary>Preferred width; -1 leaves it to the object.</summary>
    public float Width
    {
        get => _width;
        set => Set(ref _width, value);
    }

    /// <summary>Preferred height; -1 leaves it to the object.</summary>
    public float Height
    {
        get => _height;
        set => Set(ref _height, value);
    }

    /// <summary>Whether the object keeps its own place, as if the layout above it were not there.</summary>
    public bool Ignore
    {
        get => _ignore;
        set
        {
            if (_ignore == value)
                return;
            _ignore = value;
            if (OwnerOrNull?.Rect?.Parent is { } parent)
                Layouts.Request(parent);
        }
    }

    internal override void Join() => Rect.Hint = this;

    internal override void Leave() => Rect.Hint = null;
}
