namespace Verdanth;

/// <summary>How a button looks in one of its states: which object is shown, and what is tinted or drawn in greys.</summary>
[Inline]
public sealed class UIButtonStateInfo
{
    public bool UseStateObject;
    public SceneObject? StateObject;

    public bool UseStateColor;
    public Color StateColor = Color.White;

    /// <summary>The button's own sprite in this state; null leaves it as it is.</summary>
    public Sprite? StateSprite;

    /// <summary>Whether `StateGraphics` are drawn in greys.</summary>
    public bool UseStateMaterial;
    public List<Graphic> StateGraphics = [];

    public bool UseStateRichTextColor;
    public Color RichTextTextColor = new(0, 0, 0, 0);
    public Label? StateRichText;

    // The label's colour before this state was applied; null while it is not applied.
    private Color? _richTextPrevColor;

    internal void Apply(Picture? image)
    {
        if (UseStateObject)
            StateObject.SetActiveSafe(true);
        if (image is not null)
        {
            if (UseStateColor)
                image.Color = StateColor;
            if (StateSprite is not null)
                image.Sprite = StateSprite;
        }
        if (UseStateMaterial)
            StateGraphics.ForEach(static graphic => graphic.Grey = true);
        if (!UseStateRichTextColor || !StateRichText.IsAlive())
            return;
        _richTextPrevColor ??= StateRichText.Color;
        StateRichText.Color = RichTextTextColor;
    }

    internal void Remove()
    {
        if (UseStateObject)
            StateObject.SetActiveSafe(false);
        if (UseStateMaterial)
            StateGraphics.ForEach(static graphic => graphic.Grey = false);
        if (_richTextPrevColor is { } color)
            StateRichText.SetColorSafe(color);
        _richTextPrevColor = null;
    }
}

/// <summary>
/// How one button moves when it is pressed or released, where it differs from all others. Each value is only used if its `Custom` flag is
/// set.
/// </summary>
[Inline]
public sealed class UIButtonTweenInfo
{
    public bool CustomCurve,
        CustomDuration,
        CustomDelay,
        CustomScale;
    public Curve? Curve;
    public float Duration,
        Delay,
        Scale;
}
