using Engine;

namespace Verdanth;

/// <summary>One look of a button: what is shown, tinted or made grey while it applies.</summary>
[Inline]
public sealed class UIButtonStateInfo
{
    public bool UseStateObject;
    public SceneObject? StateObject;

    public bool UseStateColor;
    public Color StateColor = Color.White;

    /// <summary>Another drawing of the button itself.</summary>
    public Sprite? StateSprite;

    /// <summary>Drawn in greys.</summary>
    public bool UseStateMaterial;
    public List<Graphic> StateGraphics = [];

    public bool UseStateRichTextColor;
    public Color RichTextTextColor = new(0, 0, 0, 0);
    public Label? StateRichText;

    // The label's colour before this look.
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

/// <summary>Where a button moves otherwise than all others when it is pressed or let go. A value counts when its flag is set.</summary>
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
