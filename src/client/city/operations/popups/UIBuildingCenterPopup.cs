using DataCenter;
using R3;

namespace Verdanth;

/// <summary>One builder's row in the window of builders: the present work, or the price of hiring the builder.</summary>
public sealed class UIBuildQueue : UIWidget
{
    private Label? _statusText,
        _queueStatusText;
    private UIBuildingThumbnail? _targetBuilding;
    private UITimerSlider? _progressSlider;

    [Required]
    private UIORVEKButton _accelerateButton;

    [Required]
    private UIORVEKButton _buildButton;

    [Required]
    private UIORVEKButton _hireButton;

    private static BuildManager Builders => BuildManager.Instance;

    /// <summary>`build` runs when the player chooses a free builder.</summary>
    public void SetData(BuildInfo info, Action build)
    {
        var isAvailable = Builders.IsAvailableBuildQueue(info.QueueIndex);
        _statusText.SetTextSafe(Builders.GetStatus(info.QueueIndex));
        ShowNotice(info);
        _progressSlider.OrNull()?.Owner.Active = info.UnderConstruction;
        _progressSlider.OrNull()?.SetData(info.Job);
        var building = info.Job is null ? null : DataContext.Tables.BuildingBasic.GetDataNodeByIndex(info.Job.BuildingTemplateId);
        _targetBuilding.OrNull()?.Owner.Active = building is not null;
        if (building is not null)
            _targetBuilding.OrNull()?.SetData(building, info.Job!.LevelAtComplete);

        _accelerateButton.Owner.Active = info.UnderConstruction;
        _buildButton.Owner.Active = !info.UnderConstruction && isAvailable;
        _hireButton.Owner.Active = !info.UnderConstruction && !isAvailable;
        var price = Builders.GetHirePrice();
        _hireButton.Text = GemButton.Text("HireBuilder", Builders.HirePriceText);
        if (price is var (type, id, amount))
            _hireButton.SetPrice(type, id, amount);
        _disposables.Clear();
        _buildButton.OnClick.Listen(_disposables, build);
        _accelerateButton.OnClick.Listen(_disposables, () => UIItemUsePopup.Open(info.Job));
        _hireButton.OnClick.Listen(
            _disposables,
            () => GemButton.Spend(price is { Type: EStuffType.Currency } ? price.Value.Amount : 0, () => Builders.HireWorker().Forget())
        );
    }

    /// <summary>Shows whether the builder is the city's own or hired, and how long a hired one stays.</summary>
    public void ShowNotice(BuildInfo info) =>
        _queueStatusText.SetTextSafe(
            Builders.GetExpireTime(info.QueueIndex) is { } end
                ? $"{Builders.GetQueueStatus(info.QueueIndex)} {TimeStringFormatter.GetTimeString(end, TimeStringFormatter.ETimeFormat.CountDown)}"
                : Builders.GetQueueStatus(info.QueueIndex)
        );
}

/// <summary>The window of the city's builders. It also opens by itself when no builder is free for a building.</summary>
public sealed class UIBuildingCenterPopup : UIPopupBase
{
    [Required]
    private List<UIBuildQueue> _buildQueueItemList;
    private SceneObject? _showDescriptionObject;
    private VillageObject? _reserved;

    /// <summary>Sets the building that waits for a builder; null for none. To be called before the window opens.</summary>
    public void SetData(VillageObject? reserved) => _reserved = reserved;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        BuildManager.Instance.UpdateBuildQueueInfoEvent.Subscribe(_disposables, _ => Refresh());
        BuildManager.Instance.OnUpdatedObservable.Subscribe(_disposables, _ => Refresh());
        Observable
            .Interval(TimeSpan.FromSeconds(1))
            .Subscribe(
                _disposables,
                _ =>
                {
                    foreach (var queue in BuildManager.Instance.BuildQueues.Take(_buildQueueItemList.Count))
                        _buildQueueItemList[queue.QueueIndex].ShowNotice(queue);
                }
            );
        Refresh();
    }

    private void Refresh()
    {
        _buildQueueItemList.ShowEach(BuildManager.Instance.BuildQueues, (item, queue) => item.SetData(queue, OnBuildClicked));
        _showDescriptionObject.SetActiveSafe(!BuildManager.Instance.CanConstruct());
    }

    // Leads back to the building that waits in the city for a builder. If there is none, leads to something to build.
    private void OnBuildClicked()
    {
        Close();
        if (_reserved is null)
            ConstructionManager.Instance.GoToWork();
        else if (_reserved is { IsDead: false, IsTemporaryBuilding: true })
            CameraManager.Instance.FocusTo(_reserved).Forget();
    }
}
