using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Shows rewards one after another, after the box that they came in has sprung open. Or lets the player choose one of the things in a box.
/// </summary>
public class UIRewardPopup : UIPopupBase
{
    private const int MostInOneRow = 5;
    private const double SecondsBetweenRewards = 0.13;
    private const double GrowSeconds = 0.28;

    [Required]
    private UIBaseItemList _itemsForFix;

    [Required]
    private UIBaseItemList _itemsForScroll;

    // The scrolling frame around `_itemsForScroll`.
    private SceneObject? _scroll;

    // Shows the name of the chosen reward.
    private Label? _chosenText;

    // `_boxStage` holds the box, which shakes until it springs open. `_boxBurst` is the light that it leaves.
    private SceneObject? _boxStage,
        _boxBurst;
    private Picture? _boxPicture;
    private TweenPlayer? _boxShakes;

    // Leads to the offers of the daily god. Shown when the rewards include mileage, and there is enough of it to be exchanged.
    private UIORVEKButton? _btnMileageExchange;

    // The templates for rewards that have a special icon, by the rewards' ids.
    private Map<string, Template> _customTypeIconTemplates = [];

    private readonly Lifetime _icons = new();
    private readonly List<UIStuffIcon> _rewardList = [];
    private IReadOnlyList<StuffData> _rewards = [];
    private bool _trailEffect,
        _selectMode;
    private long _useCount = 1;
    private bool _isHurried;

    public UIStuffIcon? SelectedItem { get; private set; }

    /// <summary>The chosen reward's index in the list as it was given, by which the server knows it; -1 when none is chosen.</summary>
    public int SelectedItemIndex => SelectedItem is null ? -1 : _rewardList.IndexOf(SelectedItem);

    /// <summary>The picture of the box that the rewards came in; null for none. `SetData` resets it, so set it afterwards.</summary>
    public Sprite? Box { get; set; }

    /// <summary>Shows these rewards. With `trailEffect` they fly to their places on the main screen when the popup closes.</summary>
    public void SetData(IReadOnlyList<StuffData> rewards, bool trailEffect, bool sort)
    {
        _rewards = sort ? [.. Sorted(rewards)] : rewards;
        _trailEffect = trailEffect;
        Box = null;
        _selectMode = false;
        _useCount = 1;
        Fill();
    }

    /// <summary>
    /// Lets the player choose one of these rewards. `useCount` is how many boxes are opened at once, and multiplies the amounts.
    /// </summary>
    public void SetDataWithSelectMode(IReadOnlyList<StuffData> rewards, long useCount)
    {
        _rewards = rewards;
        _trailEffect = false;
        Box = null;
        _selectMode = true;
        _useCount = useCount;
        Fill();
    }

    /// <summary>Adds an icon at the end of the list. `onAdd` fills it.</summary>
    public void AddItem(Action<UIStuffIcon> onAdd, Template? template = null) =>
        List.AddItem<UIStuffIcon>(
            template ?? List.Template,
            icon =>
            {
                icon.IsSelected = false;
                onAdd(icon);
                icon.Apply();
                icon.ClickedEvent.Subscribe(_icons, SelectItem);
                _rewardList.Add(icon);
                if (_rewardList.Count == 1)
                    SelectItem(icon);
            }
        );

    public void SelectItem(UIStuffIcon icon)
    {
        if (!_selectMode || icon == SelectedItem)
            return;
        if (SelectedItem is { } before)
        {
            before.IsSelected = false;
            before.Apply();
        }
        SelectedItem = icon;
        icon.IsSelected = true;
        icon.Apply();
        _chosenText.SetTextSafe(icon.StuffName);
    }

    /// <summary>Orders the rewards: points first, then items as in the inventory, then currencies.</summary>
    public static IEnumerable<StuffData> Sorted(IEnumerable<StuffData> rewards) =>
        rewards
            .OrderBy(static reward => reward.type == EStuffType.Point ? 0 : 1)
            .ThenBy(static reward =>
                reward.type switch
                {
                    EStuffType.Item => 0,
                    EStuffType.AllianceCurrency => 1,
                    EStuffType.Currency => 2,
                    _ => 3,
                }
            )
            .ThenBy(static reward => ItemOf(reward)?.InventoryCategory ?? 0)
            .ThenBy(static reward => ItemOf(reward)?.Order ?? 0)
            .ThenBy(static reward => reward.templateId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _boxStage.SetActiveSafe(false);
        _boxBurst.SetActiveSafe(false);
        _isHurried = false;
        if (_selectMode)
            return;
        _rewardList.ForEach(static icon => icon.Owner.LocalScale = default);
        Fingers.Pressed.Listen(_disposables, _ => Hurry());
        _disposables.Run(Reveal);
    }

    private bool IsLong => _rewards.Count > MostInOneRow;

    private UIBaseItemList List => IsLong ? _itemsForScroll : _itemsForFix;

    private bool CanShowMileageExchangeButton =>
        _rewards.Any(static reward => reward is { type: EStuffType.Point, templateId: (int)EPointType.DailyGodMileage })
        && PackageManager.Instance.DailyGod.PageData?.CanObtainMileageReward() == true;

    private async Task Reveal(CancellationToken token)
    {
        if (Box is not null && _boxStage is not null && _boxShakes is not null)
        {
            _boxPicture.SetSpriteSafe(Box);
            _boxStage.Active = true;
            SoundEventContainer.Play("pub_chest");
            await _boxShakes.Play();
            token.ThrowIfCancellationRequested();
            _boxStage.Active = false;
            _boxBurst.SetActiveSafe(true);
            SoundEventContainer.Play("pub_open");
        }
        foreach (var icon in _rewardList.ToArray())
        {
            icon.Owner.ScaleTo(Vector3.One, GrowSeconds).Ease(Ease.OutBack);
            icon.PlayRewardEffectByRarity();
            if (_isHurried)
                continue;
            SoundEventContainer.Play("pub_reveal");
            await Wait.Seconds(SecondsBetweenRewards, token);
        }
    }

    private void Hurry()
    {
        _isHurried = true;
        _boxShakes.OrNull()?.Finish();
    }

    private void OnMileageExchangeClicked()
    {
        Close();
        ScreenShortcuts.Package(DailyGodPackageProcessor.PageId);
    }

    private void Fill()
    {
        _icons.Clear();
        _rewardList.Clear();
        SelectedItem = null;
        _itemsForFix.RemoveItemAll();
        _itemsForScroll.RemoveItemAll();
        _itemsForFix.Owner.Active = !IsLong;
        (_scroll ?? _itemsForScroll.Owner).Active = IsLong;
        foreach (var reward in _rewards)
            AddItem(
                icon =>
                {
                    icon.SetData(reward, _selectMode ? default : UIStuffIconContextParams.ShowTooltipOnly);
                    icon.UpdateAmount(reward.amount * _useCount, bApply: false);
                },
                _customTypeIconTemplates.Get(StuffUtil.ToParam(reward).Id)
            );
        _btnMileageExchange.SetActiveSafe(CanShowMileageExchangeButton);
        _btnMileageExchange?.OnClick.Listen(_icons, OnMileageExchangeClicked);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        if (_trailEffect)
            foreach (var icon in _rewardList)
                if (!icon.IsDead)
                    icon.PlayTrailEffect();
        _icons.Clear();
        _rewardList.Clear();
        _trailEffect = false;
    }

    private static DataCenter.ItemNormal.DataNode? ItemOf(StuffData reward) =>
        reward.type == EStuffType.Item
            ? DataContext.Tables.ItemNormal.GetDataNode(StuffUtil.GetIdFromTempleteId(reward.type, reward.templateId) ?? "")
            : null;
}
