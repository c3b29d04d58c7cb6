using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A toast with icons. When it goes, they fly to their places in the HUD.</summary>
public sealed class UIRewardToast : UIWidgetToastBase
{
    private Label? _titleText;

    [Required]
    private UIBaseItemList _itemList = null!;
    private IReadOnlyList<UIStuffIcon.DataParam> _rewards = [];
    private readonly List<UIStuffIcon> _icons = [];
    private readonly Lifetime _heldCounters = new();
    private bool _isShining;
    private UIPopupBase? _window;

    /// <summary>It tells of what was won in the window that is still open.</summary>
    internal bool IsOfOpenWindow => _window is not null && _window == UIManager.Instance.GetLastOpenedPopup();

    /// <summary>Some of its counters are held already, until the icons arrive.</summary>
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
        // They count up when the icons arrive.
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
