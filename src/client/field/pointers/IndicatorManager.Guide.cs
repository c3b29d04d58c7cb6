using System.Numerics;
using static Verdanth.UIManager;

namespace Verdanth;

// The hand and the glow that show the player what to tap, for guides, shortcuts and searches.
public sealed partial class IndicatorManager
{
    private const double WorldFocusSeconds = 3;

    // Seconds in which the guide's drawn hand shows a drag once, with a rest at both ends.
    private const double DragSeconds = 1.8;

    // Canvas units from the position that a guide points at up to the glow that marks it.
    private const float EffectLift = 20;

    // Canvas units from the glow up to the drawn hand, which points at the same position.
    private const float PointerLift = 40;

    private static readonly Vector2 DefaultPointerSize = new(49, 83);

    private UIIndicatorBase? _questIndicator;
    private UIGuideGlow? _questEffect;
    private readonly TweenSlot _nudge = new();
    private QuestFocus? _focus;
    private SceneObject? _guideHolder;

    /// <summary>
    /// What the hand and the glow point at. `Place` returns its position in canvas units. `PointerOffset` leads from there to the hand, and
    /// `EffectOffset` to the glow. If an offset is null, the hand or the glow is hidden.
    /// </summary>
    private sealed record QuestFocus(SceneObject? Target, Func<Vector2> Place, Vector2? PointerOffset, Vector2? EffectOffset)
    {
        private readonly int _use = Target?.Use.Number ?? 0;

        /// <summary>
        /// Finds the position at which the guide's drawn hand touches the target; null if the hand is drawn at `PointerOffset` instead.
        /// </summary>
        public HandPlace? Hand { get; init; }

        /// <summary>Whether the glow takes the target's shape. If the caller has set the glow's size, the glow stays a ring.</summary>
        public bool HasFrame { get; init; }
        public double EndsAt { get; init; } = double.MaxValue;

        /// <summary>Whether the player can still do what the hand shows.</summary>
        public Func<bool> IsDue { get; init; } = static () => true;
        public bool IsOver => GameClock.Time >= EndsAt || Target is not null && (Target.IsDead || Target.Use.Number != _use) || !IsDue();

        /// <summary>Whether a window covers the target.</summary>
        public bool IsCovered =>
            Target is not null && UIManager.Instance.GetLastOpenedPopup() is { } window && Target.FindAbove<UIPopupBase>() != window;
    }

    /// <summary>
    /// The id by which a caller of `FocusQuest` tells that the hand and the glow still belong to its guide; empty for none.
    /// </summary>
    public string CurrentGuideEffectId { get; private set; } = "";

    /// <summary>
    /// Raised when the hand and the glow are removed because of a touch or because their target is gone, and also at touches while neither
    /// is shown. Whoever waits to point at something, or for a click on the target, can stop.
    /// </summary>
    public Signal OnFocusTurnedOff { get; } = new();

    public bool IsFocusing => _focus is not null;
    public bool HasGuideHolder => _guideHolder.OrNull()?.Active ?? false;

    /// <summary>
    /// Points at an element of the interface until the player touches something or the element is gone. Positions count from the element's
    /// `anchorPreset`. `pointerDirection` is the side from which the hand comes. If no position is given, the hand touches the element's
    /// edge on the side where it covers least.
    /// </summary>
    public void FocusQuest(
        SceneObject uiParent,
        EAnchorPreset anchorPreset = EAnchorPreset.CenterMiddle,
        Vector2 pointerAnchorPos = default,
        Vector2 pointerSize = default,
        Vector2 effectAnchorPos = default,
        Vector3? effectScale = null,
        bool indicate = true,
        bool effect = true,
        EAnchorPreset pointerDirection = EAnchorPreset.CenterTop,
        string guideEffectId = ""
    )
    {
        var (rect, anchor) = (uiParent.MakeRect(), AnchorOf(anchorPreset));
        var findsPlace = anchorPreset == EAnchorPreset.CenterMiddle && pointerAnchorPos == default;
        Focus(
            new QuestFocus(uiParent, Place, indicate ? pointerAnchorPos : null, effect ? effectAnchorPos : null)
            {
                Hand = findsPlace ? new HandPlace(uiParent, pointerDirection) : null,
                HasFrame = effectScale is null || effectScale == Vector3.One,
            }
        );
        CurrentGuideEffectId = guideEffectId;
        Shape(pointerSize == default ? DefaultPointerSize : pointerSize, AngleOf(pointerDirection), effectScale ?? Vector3.One);
        FollowQuestTarget();

        Vector2 Place() => UIManager.Instance.UIWorldPositionToScreenPoint(rect.ToScreen(rect.Local.Min + rect.Size * anchor));
    }

    /// <summary>Points at a position on the screen, in canvas units.</summary>
    [Listed]
    public void FocusQuestPosition(Vector2 screenPosition, bool indicate = true, bool effect = true) =>
        Focus(FocusOver(null, () => screenPosition, indicate, effect));

    /// <summary>Points at an object in the world for three seconds.</summary>
    public void FocusQuestToWorldSpace(SceneObject target, bool indicate = true, bool effect = true) =>
        Focus(
            FocusOver(target, () => UIManager.Instance.GameWorldPositionToScreenPoint(target.Position), indicate, effect) with
            {
                EndsAt = GameClock.Time + WorldFocusSeconds,
            }
        );

    /// <summary>
    /// Lets the hand show repeatedly how something in the world is dragged, until the player touches something or `findWay` returns null.
    /// </summary>
    public void FocusDrag(Func<(Vector2 From, Vector2 To)?> findWay)
    {
        var begin = GameClock.Time;
        Focus(new QuestFocus(null, Place, PointerOffset: Vector2.Zero, EffectOffset: null) { IsDue = () => findWay() is not null });

        Vector2 Place()
        {
            var (from, to) = findWay() ?? default;
            var turn = (float)((GameClock.Time - begin) / DragSeconds % 1);
            var place = Vector2.Lerp(from, to, Math.Clamp(1.6f * turn - 0.3f, 0, 1));
            return UIManager.Instance.GameWorldPositionToScreenPoint(place.X, place.Y);
        }
    }

    /// <summary>
    /// Removes the hand and the glow. Does nothing between `ActiveGuideHolder` and `DeactiveGuideHolder`, since the player must then tap
    /// what the hand points at.
    /// </summary>
    public void TurnOffFocusPosition()
    {
        if (HasGuideHolder)
            return;
        ForceTurnOff();
        OnFocusTurnedOff.Raise();
    }

    /// <summary>Removes the hand and the glow if they belong to this guide. With `manualUpdate` they are removed in any case.</summary>
    public void TurnOffFocusPosition(string? guideId, bool manualUpdate)
    {
        if (manualUpdate || !string.IsNullOrEmpty(guideId) && guideId == CurrentGuideEffectId)
            TurnOffFocusPosition();
    }

    public void ForceTurnOff()
    {
        _focus = null;
        _nudge.Kill();
        CurrentGuideEffectId = "";
        Hide(_questIndicator);
        Hide(_questEffect);
    }

    /// <summary>Enlarges the hand for a moment, because the player has touched something else than the hand points at.</summary>
    public void Nudge()
    {
        const float Larger = 1.5f;
        const double Seconds = 0.35;
        if (!_questIndicator.IsAlive() || !_questIndicator.IsVisible || _nudge.IsBusy)
            return;
        var hand = _questIndicator.Owner;
        var size = hand.LocalScale;
        SoundManager.Instance.PlaySound("ui_refused");
        _nudge.Start(() =>
            Tween.Float(hand.Life, static () => Larger, part => hand.LocalScale = size * part, 1, Seconds).Ease(Ease.OutQuad)
        );
    }

    /// <summary>
    /// Shows `holder`, a layer that fills the guide canvas. Until `DeactiveGuideHolder` is called, no touch removes the hand that shows the
    /// player what to tap.
    /// </summary>
    public void ActiveGuideHolder(SceneObject holder)
    {
        if (_guideHolder != holder)
            _guideHolder.SetActiveSafe(false);
        _guideHolder = holder;
        holder.SetParent(UIManager.Instance.GuideCanvas.Owner, keepWorld: false);
        holder.SiblingIndex = 0;
        holder.MakeRect().Fill();
        holder.Active = true;
    }

    public void DeactiveGuideHolder()
    {
        _guideHolder.SetActiveSafe(false);
        TurnOffFocusPosition();
    }

    private static QuestFocus FocusOver(SceneObject? target, Func<Vector2> place, bool indicate, bool effect)
    {
        var glow = new Vector2(0, effect ? EffectLift : 0);
        return new QuestFocus(target, place, indicate ? glow + new Vector2(0, PointerLift) : null, effect ? glow : null);
    }

    private void Focus(QuestFocus focus)
    {
        ForceTurnOff();
        var canvas = UIManager.Instance.GuideCanvas.Owner;
        Make(ref _questEffect, IndicatorResource.Instance.QuestEffectTemplate, canvas);
        Make(ref _questIndicator, IndicatorResource.Instance.QuestIndicatorTemplate, canvas);
        _focus = focus;
        _questEffect.OrNull()?.Surround(Vector2.Zero);
        Shape(DefaultPointerSize, 0, Vector3.One);
        FollowQuestTarget();
    }

    private void Shape(Vector2 pointerSize, float angle, Vector3 effectScale)
    {
        if (!_questIndicator.IsAlive() || !_questEffect.IsAlive())
            return;
        _questIndicator.Owner.LocalScale = new Vector3(pointerSize / DefaultPointerSize, 1);
        _questIndicator.Owner.LocalAngles = new Vector3(0, 0, angle);
        _questEffect.Owner.LocalScale = effectScale;
    }

    private void FollowQuestTarget()
    {
        if (_focus is not { } focus)
            return;
        if (focus.IsOver || !HasGuideHolder && focus.IsCovered)
        {
            DeactiveGuideHolder();
            return;
        }
        var isSeen = focus.Target?.IsSeen() ?? true;
        var place = focus.Place();
        var tip = place + focus.PointerOffset;
        if (isSeen && focus.Hand is { } hand)
        {
            hand.Find();
            tip = focus.PointerOffset is null ? null : hand.Tip;
            _questIndicator.OrNull()?.Owner.LocalAngles = new Vector3(0, 0, AngleOf(hand.Side));
            if (focus.HasFrame)
                _questEffect.OrNull()?.Surround(hand.Target.Size);
        }
        Put(_questIndicator, isSeen ? tip : null);
        Put(_questEffect, isSeen ? place + focus.EffectOffset : null);

        static void Put(UIIndicatorBase? widget, Vector2? place)
        {
            if (!widget.IsAlive())
                return;
            widget.IsVisible = place is not null;
            widget.Place = place ?? default;
        }
    }

    // The presets are numbered column by column, each from the top.
    private static Vector2 AnchorOf(EAnchorPreset preset) => new((int)preset / 3 * 0.5f, 1 - (int)preset % 3 * 0.5f);

    private static float AngleOf(EAnchorPreset side) =>
        side switch
        {
            EAnchorPreset.LeftTop => 45,
            EAnchorPreset.LeftMiddle => 90,
            EAnchorPreset.LeftBottom => 135,
            EAnchorPreset.CenterBottom => -180,
            EAnchorPreset.RightTop => -45,
            EAnchorPreset.RightMiddle => -90,
            EAnchorPreset.RightBottom => -135,
            _ => 0,
        };
}
