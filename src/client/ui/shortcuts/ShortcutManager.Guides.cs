using Engine;

namespace Verdanth;

/// <summary>The elements that can be pointed at, by their guide ids in any case, and the one that is waited for.</summary>
public sealed partial class ShortcutManager
{
    private const string GuideHolderTemplate = "GuideHolder";

    // The last one has the id, and gives it back to the one before it.
    private readonly Dictionary<string, List<GuideEffect>> _componentsWithGuideId = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, HashSet<string>> _guideGroupDic = [];
    private string _untilClickGuide = "";
    private UIGuideHolder? _guideHolder;

    /// <summary>False when the id is taken: the first element keeps it.</summary>
    public bool AddToGuideEffector(string guideId, GuideEffect effect)
    {
        if (TryGetGuideEffect(guideId, out _))
            return false;
        ReplaceGuideEffector(guideId, effect);
        return true;
    }

    /// <summary>It has the id until it goes.</summary>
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

    /// <summary>Whichever elements have the id, unless one is named: then only that one loses it.</summary>
    public bool RemoveGuideEffector(string guideId, GuideEffect? only = null) =>
        only is null
            ? _componentsWithGuideId.Remove(guideId)
            : _componentsWithGuideId.TryGetValue(guideId, out var shown) && shown.Remove(only);

    public bool TryGetGuideEffect(string guideId, out GuideEffect effect)
    {
        effect = _componentsWithGuideId.GetValueOrDefault(guideId)?.FindLast(static one => !one.IsDead)!;
        return effect is not null;
    }

    /// <summary>An id that is taken does not join the group.</summary>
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

    /// <summary>Points at the element with this id as soon as there is one. The player's next input ends that.</summary>
    public void HighlightGuide(string guideTargetId)
    {
        if (guideTargetId.Length > 0)
            Life.Run(Highlight);

        // The touch that has led here is over in the next frame. Until then it would take the hand away.
        async Task Highlight(CancellationToken token)
        {
            await Wait.NextFrame(token);
            _untilClickGuide = guideTargetId;
            if (TryGetGuideEffect(guideTargetId, out var effect))
                effect.PlayGuideEffect();
        }
    }

    public void ClearClickGuide() => _untilClickGuide = "";

    /// <summary>Points at the element with this id if there is one now, without glow sizes of its own and without holding the player.</summary>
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
