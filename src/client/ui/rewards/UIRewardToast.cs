namespace Verdanth;

/// <summary>A toast with icons. When it closes, they fly to their counters on the main screen.</summary>
public sealed class UIRewardToast : UIWidgetToastBase
{
    private Label? _titleText;

    [Required]
    private UIBaseItemList _itemList;
    private IReadOnlyList<UIStuffIcon.DataParam> _rewards = [];
    private readonly List<UIStuffIcon> _icons = [];
    private readonly Lifetime _heldCounters = new();
    private bool _isShining;
    private UIPopupBase? _window;

    /// <summary>Whether the toast was opened over a popup that is still the topmost one.</summary>
    internal bool IsOfOpenWindow => _window is not null && _window == UIManager.Instance.GetLastOpenedPopup();

    /// <summary>Keeps tokens that stop the rewards' counters, and disposes them when the icons fly off.</summary>
    public void Hold(IDisposable counters) => counters.EndWith(_heldCounters);

    public void SetData(string? title, IReadOnlyList<UIStuffIcon.DataParam> rewards, bool isShining)
    {
        _titleText.SetTextSafe(title);
        (_rewards, _isShining) = (rewards, isShining);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _icons.Clear();
        _window = UIManager.Instance.GetLastOpenedPopup();
        foreach (var reward in _rewards)
            _itemList.AddItem<UIStuffIcon>(icon =>
            {
                icon.SetData(reward with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly }).Apply();
                _icons.Add(icon);
            });
        // Stops the currencies' counters until the icons fly to them.
        foreach (var reward in _rewards)
            if (reward.Type == EStuffType.Currency && Enum.TryParse<ECurrencyType>(reward.Id, out var type))
                TrailEffectManager.Instance.LockCurrencyAmountText(type).EndWith(_heldCounters);
        if (_isShining)
            _icons.ForEach(static icon => icon.PlayRewardEffectByRarity());
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        foreach (var icon in _icons)
            if (!icon.IsDead)
                icon.PlayTrailEffect();
        _icons.Clear();
        _heldCounters.Clear();
    }
}
