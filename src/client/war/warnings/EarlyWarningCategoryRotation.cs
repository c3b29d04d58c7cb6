namespace Verdanth;

/// <summary>
/// Shows the categories of warnings in turn, and lets the screen's edge glow for the category that is shown. A new category is shown at
/// once.
/// </summary>
public sealed class EarlyWarningCategoryRotation(EarlyWarningManager manager)
{
    private readonly Lifetime _turn = new();
    private (EEarlyWarningEffectType Type, SceneObject? View)? _effect;

    /// <summary>The category that is shown at present; null without warnings.</summary>
    public EEarlyWarningCategory? CurrentCategory { get; private set; }

    /// <summary>
    /// Raised when another category is shown, or none any more. With only one category, it is raised whenever that category's time is up.
    /// </summary>
    public Signal OnCurrentCategoryChanged { get; } = new();

    /// <summary>The glow of the screen's edge; null while it does not glow.</summary>
    public EEarlyWarningEffectType? ShownEffect => _effect?.Type;

    /// <summary>
    /// Lets the screen's edge glow until the warnings or the scene change. There need not be a warning for that.
    /// </summary>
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

    /// <summary>
    /// Chooses the category to show after a change. `before` has the categories before the change, and `added` the new ones, the most
    /// urgent first.
    /// </summary>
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

    // Returns the next category after the present one that still has warnings; null for none. After the last one, the search begins again
    // with the first.
    private EEarlyWarningCategory? FindNext(List<EEarlyWarningCategory> ring)
    {
        var next = ring.FindIndex(one => one == CurrentCategory) + 1;
        return ring.Skip(next).Concat(ring).Where(manager.Categories.Contains).Cast<EEarlyWarningCategory?>().FirstOrDefault();
    }
}
