namespace Verdanth;

/// <summary>Keeps the elements that can be pointed at, by their guide ids in upper or lower case, and points at them.</summary>
public sealed partial class ShortcutManager
{
    private const string GuideHolderTemplate = "GuideHolder";

    // For each guide id, the element that has it comes last. Before it are those that it took the id over from: when it is removed, the one
    // before it gets the id back. Elements that found the id taken are not listed.
    private readonly Dictionary<string, List<GuideEffect>> _componentsWithGuideId = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, HashSet<string>> _guideGroupDic = [];
    private string _untilClickGuide = "";
    private UIGuideHolder? _guideHolder;

    /// <summary>Adds an element under that id. Returns false when another element has the id, which then keeps it.</summary>
    public bool AddToGuideEffector(string guideId, GuideEffect effect)
    {
        if (TryGetGuideEffect(guideId, out _))
            return false;
        ReplaceGuideEffector(guideId, effect);
        return true;
    }

    /// <summary>Adds an element, which takes the id over from any other until it is removed.</summary>
    public void ReplaceGuideEffector(string guideId, GuideEffect effect)
    {
        if (TryGetGuideEffect(guideId, out var owner) && owner == effect)
            return;
        if (!_componentsWithGuideId.TryGetValue(guideId, out var shown))
            _componentsWithGuideId[guideId] = shown = [];
        shown.Remove(effect);
        shown.Add(effect);
        if (guideId == _untilClickGuide)
            effect.PlayGuideEffect();
    }

    /// <summary>Removes all elements with that id, or only the given one.</summary>
    public bool RemoveGuideEffector(string guideId, GuideEffect? only = null) =>
        only is null
            ? _componentsWithGuideId.Remove(guideId)
            : _componentsWithGuideId.TryGetValue(guideId, out var shown) && shown.Remove(only);

    public bool TryGetGuideEffect(string guideId, out GuideEffect effect)
    {
        effect = _componentsWithGuideId.GetValueOrDefault(guideId)?.FindLast(static one => !one.IsDead)!;
        return effect is not null;
    }

    /// <summary>Adds an element to a group, for `RemoveGuideEffectGroup`. Does nothing when another element has the id.</summary>
    [Listed]
    public void AddGuideEffectIncludeGroup(string groupKey, string guideId, GuideEffect effect)
    {
        if (!AddToGuideEffector(guideId, effect))
            return;
        if (!_guideGroupDic.TryGetValue(groupKey, out var group))
            _guideGroupDic[groupKey] = group = [];
        group.Add(guideId);
    }

    [Listed]
    public void RemoveGuideEffectGroup(string groupKey)
    {
        if (!_guideGroupDic.Remove(groupKey, out var group))
            return;
        foreach (var guideId in group)
            RemoveGuideEffector(guideId);
    }

    /// <summary>Points at the element with this id as soon as there is one, until the player's next input.</summary>
    public void HighlightGuide(string guideTargetId)
    {
        if (guideTargetId.Length > 0)
            Life.Run(Highlight);

        // Waits for the next frame: the touch that has led here lasts until then, and would remove the pointing hand.
        async Task Highlight(CancellationToken token)
        {
            await Wait.NextFrame(token);
            _untilClickGuide = guideTargetId;
            if (TryGetGuideEffect(guideTargetId, out var effect))
                effect.PlayGuideEffect();
        }
    }

    public void ClearClickGuide() => _untilClickGuide = "";

    /// <summary>
    /// Points a hand at the interface element with this guide id, if it exists now. The glow around the element keeps its usual size, and
    /// all other buttons can still be pressed.
    /// </summary>
    internal void PointAt(string guideTargetId, string pointerId)
    {
        if (TryGetGuideEffect(guideTargetId, out var effect))
            IndicatorManager.Instance.FocusQuest(
                effect.Owner,
                indicate: effect.ShowPointer,
                effect: effect.ShowEffect,
                guideEffectId: pointerId
            );
    }

    internal void HoldAt(GuideEffect effect)
    {
        if (!_guideHolder.IsAlive())
            _guideHolder = Assets
                .Get<Template>(GuideHolderTemplate)
                .EndWith(Life)
                .Value?.Make<UIGuideHolder>(UIManager.Instance.GuideCanvas.Owner);
        if (_guideHolder is null)
            return;
        _guideHolder.SetData(effect);
        IndicatorManager.Instance.ActiveGuideHolder(_guideHolder.Owner);
    }
}
