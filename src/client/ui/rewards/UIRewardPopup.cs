using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Lists what was won, thing by thing, after the box that it came in has sprung open; or lets the player choose one of the things in a box.
/// </summary>
public class UIRewardPopup : UIPopupBase
{
    private const int MostInOneRow = 5;
    private const double SecondsBetween = 0.13;
    private const double SpringSeconds = 0.28;

    [Required]
    private UIBaseItemList _itemsForFix = null!;

    [Required]
    private UIBaseItemList _itemsForScroll = null!;

    /// <summary>Around the list for many things.</summary>
    private SceneObject? _scroll;

    /// <summary>Names the chosen thing.</summary>
    private Label? _chosenText;

    /// <summary>Where a box rattles until it springs open, its picture, and the light that is left.</summary>
    private SceneObject? _boxStage,
        _boxBurst;
    private Picture? _boxPicture;
    private TweenPlayer? _boxShakes;

    /// <summary>Leads to the daily god, when mileage was won and is enough for a reward.</summary>
    private UIORVEKButton? _btnMileageExchange;

    /// <summary>For the things that have an icon of their own kind, by their id.</summary>
    private Map<string, Template> _customTypeIconTemplates = [];

    private readonly Lifetime _icons = new();
    private readonly List<UIStuffIcon> _rewardList = [];
    private IReadOnlyList<StuffData> _rewards = [];
    private bool _trailEffect,
        _selectMode;
    private long _useCount = 1;
    private bool _isHurried;

    public UIStuffIcon? SelectedItem { get; private set; }

    /// <summary>Its place among the rewards as they were given: the server knows it by that.</summary>
    public int SelectedItemIndex => SelectedItem is null ? -1 : _rewardList.IndexOf(SelectedItem);

    /// <summary>What they came in; null when that is not to be shown. Set it after the data.</summary>
    public Sprite? Box { get; set; }

    /// <summary>With the trail effect, they fly to their places in the HUD when the popup closes.</summary>
    public void SetData(IReadOnlyList<StuffData> rewards, bool trailEffect, bool sort)
    {
        _rewards = sort ? [.. Sorted(rewards)] : rewards;
        _trailEffect = trailEffect;
        Box = null;
        _selectMode = false;
        _useCount = 1;
        Fill();
    }

    /// <summary>One of them can be chosen; so many boxes are opened at once.</summary>
    public void SetDataWithSelectMode(IReadOnlyList<StuffData> rewards, long useCount)
    {
        _rewards = rewards;
        _trailEffect = false;
        Box = null;
        _selectMode = true;
        _useCount = useCount;
        Fill();
    }

    /// <summary>One more icon behind those that are shown; the action fills it.</summary>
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

    /// <summary>Points first, then items in the inventory's order, then currencies.</summary>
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
            icon.Owner.ScaleTo(Vector3.One, SpringSeconds).Ease(Ease.OutBack);
            icon.PlayRewardEffectByRarity();
            if (_isHurried)
                continue;
            SoundEventContainer.Play("pub_reveal");
            await Wait.Seconds(SecondsBetween, token);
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
        _btnMileageExchange.OnClickAddListenerSafe(OnMileageExchangeClicked).EndWith(_icons);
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
