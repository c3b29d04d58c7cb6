using Engine;

namespace Verdanth;

/// <summary>The categories of warnings take turns, and the screen's edge glows for the one whose turn it is. A new one comes first.</summary>
public sealed class EarlyWarningCategoryRotation(EarlyWarningManager manager)
{
    private readonly Lifetime _turn = new();
    private (EEarlyWarningEffectType Type, SceneObject? View)? _effect;

    /// <summary>Null without warnings.</summary>
    public EEarlyWarningCategory? CurrentCategory { get; private set; }

    /// <summary>Also when a category that is alone begins its next turn.</summary>
    public Signal OnCurrentCategoryChanged { get; } = new();

    /// <summary>Null while the edge does not glow.</summary>
    public EEarlyWarningEffectType? ShownEffect => _effect?.Type;

    /// <summary>Lets the edge glow, also without a warning, until the next change of the warnings or of the scene.</summary>
    public void ShowEffect(EEarlyWarningCategory category)
    {
        var type = category == EEarlyWarningCategory.Support ? EEarlyWarningEffectType.Ally : EEarlyWarningEffectType.Enemy;
        if (ShownEffect == type)
            return;
        DeactiveOrCancelEffect();
        _effect = (type, EarlyWarningResource.Instance.GetEffectTemplate(type)?.Make(UIManager.Instance.GuideCanvas.Owner));
    }

    public void DeactiveOrCancelEffect()
    {
        if (_effect?.View is { IsDead: false } view)
            view.Destroy();
        _effect = null;
    }

    /// <summary>`before` are the categories as they stood; `added` are the new ones, the most urgent first.</summary>
    internal void EarlyWarningDataChanged(List<EEarlyWarningCategory> before, List<EEarlyWarningCategory> added)
    {
        if (added.Count > 0)
            ChangeCategory(added[0]);
        else if (CurrentCategory is { } current && !manager.Categories.Contains(current))
            ChangeCategory(FindNext(before));
        else
            UpdateEffect();
    }

    internal void ChangeCategory(EEarlyWarningCategory? category)
    {
        CurrentCategory = category;
        _turn.Clear();
        if (category is not null)
            _turn.Run(async token =>
            {
                await Wait.Seconds(EarlyWarningResource.Instance.CategoryRotateTime, token);
                ChangeCategory(FindNext([.. manager.Categories]));
            });
        UpdateEffect();
        OnCurrentCategoryChanged.Raise();
    }

    internal void UpdateEffect()
    {
        var isAllowed = UISceneManager.Instance.CurrentScene?.Node.ShowEarlyWarningEffect == true;
        if (isAllowed && CurrentCategory is { } category && manager.CanShowEffect(category))
            ShowEffect(category);
        else
            DeactiveOrCancelEffect();
    }

    internal void Release()
    {
        CurrentCategory = null;
        _turn.Clear();
        DeactiveOrCancelEffect();
    }

    // The first after the current one, round the ring, that still has a warning.
    private EEarlyWarningCategory? FindNext(List<EEarlyWarningCategory> ring)
    {
        var next = ring.FindIndex(one => one == CurrentCategory) + 1;
        return ring.Skip(next).Concat(ring).Where(manager.Categories.Contains).Cast<EEarlyWarningCategory?>().FirstOrDefault();
    }
}
