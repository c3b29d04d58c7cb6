using System.Numerics;
using static Verdanth.UIManager;

namespace Verdanth;

/// <summary>
/// Lets shortcuts and tutorials point at its element by `GuideId`, for as long as the element is shown: `&lt;With>&lt;GuideEffect
/// GuideId="Upgrade" />&lt;/With>`.
/// </summary>
public sealed class GuideEffect : Component
{
    public string GuideId = "";
    public bool ShowPointer = true,
        ShowEffect = true;

    /// <summary>
    /// The side of the element from which the guide's drawn hand points. Without a `PointerPos`, the hand chooses another side if it covers
    /// much less there.
    /// </summary>
    public EAnchorPreset PointerDirection = EAnchorPreset.CenterTop;
    public Vector2 PointerPos,
        PointerSize,
        EffectPos;
    public Vector3 EffectScale = Vector3.One;

    /// <summary>Whether only a press on the element's button gets through while the drawn hand points at it.</summary>
    public bool Hold;

    /// <summary>
    /// Whether the rest of the screen stays bright while only this button can be pressed, so that the player can look at it.
    /// </summary>
    public bool KeepsLight;

    /// <summary>
    /// Set the area that takes the press while `Hold` is in force: the largest picture on the button, or `CustomSize`. With neither it is
    /// the button.
    /// </summary>
    public bool GetChildLargestSize,
        UseCustomSize;
    public Vector2 CustomSize;

    /// <summary>Whether this component is removed when its element is hidden.</summary>
    public bool SelfDestroy;

    /// <summary>Whether other code adds this element to the `ShortcutManager`. Otherwise it is added while it is shown.</summary>
    public bool ManualUpdate;

    /// <summary>Raised when the element's button is pressed while no other button can be.</summary>
    public Signal<GuideEffect> OnClickedGuideButton { get; } = new();

    /// <summary>Returns the button on this element, or else on its nearest ancestor with one.</summary>
    public UIORVEKButton? GetGuideButton() => FindAbove<UIORVEKButton>();

    /// <summary>
    /// Changes the id, for an element that now stands for something else. If another element has that id, this one takes it over.
    /// </summary>
    public void ChangeGuideId(string guideId)
    {
        if (guideId != GuideId)
            Unregister();
        GuideId = guideId;
        if (IsActive && guideId.Length > 0)
            ShortcutManager.Instance.ReplaceGuideEffector(guideId, this);
    }

    /// <summary>
    /// Points at this element with a drawn hand, from the side `pointer` or else `PointerDirection`. Without `holds` the field `Hold`
    /// counts.
    /// </summary>
    public void PlayGuideEffect(EAnchorPreset anchorPreset = EAnchorPreset.CenterMiddle, EAnchorPreset? pointer = null, bool? holds = null)
    {
        IndicatorManager.Instance.FocusQuest(
            Owner,
            anchorPreset,
            PointerPos,
            PointerSize,
            EffectPos,
            EffectScale,
            ShowPointer,
            ShowEffect,
            pointer ?? PointerDirection,
            GuideId
        );
        EnableGuideHolder(holds);
    }

    public void EnableGuideHolder(bool? holds = null)
    {
        if ((holds ?? Hold) && GetGuideButton() is not null)
            ShortcutManager.Instance.HoldAt(this);
    }

    protected override void OnActivated()
    {
        if (!ManualUpdate && GuideId.Length > 0)
            ShortcutManager.Instance.AddToGuideEffector(GuideId, this);
    }

    protected override void OnDeactivated()
    {
        if (ManualUpdate || GuideId.Length == 0)
            return;
        Unregister();
        if (SelfDestroy)
            Remove();
    }

    protected override void OnDestroyed() => Unregister();

    private void Unregister() => ShortcutManager.Instance.RemoveGuideEffector(GuideId, only: this);
}
