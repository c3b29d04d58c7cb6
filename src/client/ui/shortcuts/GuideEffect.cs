using System.Numerics;
using Engine;
using static Verdanth.UIManager;

namespace Verdanth;

/// <summary>
/// Makes its element something that shortcuts and tutorials can point at, under `GuideId` and for as long as the element is shown:
/// `&lt;With>&lt;GuideEffect GuideId="Upgrade" />&lt;/With>`.
/// </summary>
public sealed class GuideEffect : Component
{
    public string GuideId = "";
    public bool ShowPointer = true,
        ShowEffect = true;

    /// <summary>The side that the hand comes from.</summary>
    public EAnchorPreset PointerDirection = EAnchorPreset.CenterTop;
    public Vector2 PointerPos,
        PointerSize,
        EffectPos;
    public Vector3 EffectScale = Vector3.One;

    /// <summary>While it is pointed at, only a press on its button gets through.</summary>
    public bool Hold;

    /// <summary>What lies around it is to be looked at: no dusk falls on it while the player is held there.</summary>
    public bool KeepsLight;

    /// <summary>The area for that press: the button, unless it is the largest picture on it or a size of its own.</summary>
    public bool GetChildLargestSize,
        UseCustomSize;
    public Vector2 CustomSize;

    /// <summary>Goes when its element is hidden: for one that a tutorial has added.</summary>
    public bool SelfDestroy;

    /// <summary>Its owner registers it; being shown and hidden does not.</summary>
    public bool ManualUpdate;

    /// <summary>Its button was pressed while the player was held there.</summary>
    public Signal<GuideEffect> OnClickedGuideButton { get; } = new();

    /// <summary>The button on its element, or the nearest above it.</summary>
    public UIORVEKButton? GetGuideButton() => FindAbove<UIORVEKButton>();

    /// <summary>For an element that now stands for something else. It takes the id from whichever element had it.</summary>
    public void ChangeGuideId(string guideId)
    {
        if (guideId != GuideId)
            Unregister();
        GuideId = guideId;
        if (IsActive && guideId.Length > 0)
            ShortcutManager.Instance.ReplaceGuideEffector(guideId, this);
    }

    /// <summary>Without a direction the hand comes from its own side; `holds` stands in for `Hold`.</summary>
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
