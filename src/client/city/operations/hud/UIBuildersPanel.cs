using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>What the city's builders do, on the main screen. A tap makes it shorter, or finds work for one who waits.</summary>
public sealed class UIBuildersPanel : UIWidget
{
    [Required]
    private List<UIBuilderRow> _rows = null!;

    private static BuildManager Builders => BuildManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Builders.UpdateBuildQueueInfoEvent.Subscribe(_disposables, _ => Refresh());
        Builders.OnUpdatedObservable.Subscribe(_disposables, _ => Refresh());
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, _ => Refresh());
        Refresh();
    }

    // Elsewhere only work is worth the room.
    private void Refresh()
    {
        var isHome = CameraManager.Instance.CurrentViewCity.CurrentValue is { IsMine: true };
        var shown = Builders
            .BuildQueues.Where(queue => queue.UnderConstruction || isHome && Builders.IsAvailableBuildQueue(queue.QueueIndex))
            .ToArray();
        _rows.ShowEach(shown, static (row, queue) => row.SetData(queue));
    }
}

/// <summary>One builder.</summary>
public sealed class UIBuilderRow : UIWidget
{
    [Required]
    private UIORVEKButton _button = null!;

    [Required]
    private UITimerSlider _progress = null!;
    private Label? _name,
        _idle;

    public void SetData(BuildInfo info)
    {
        var job = info.Job;
        _name.SetTextSafe(job?.GetStatus());
        _idle.SetActiveSafe(job is null);
        _progress.Owner.Active = job is not null;
        _progress.SetData(job);
        _disposables.Clear();
        _button.OnClick.Listen(
            _disposables,
            () =>
            {
                if (info.Job is { } running)
                    UIItemUsePopup.Open(running);
                else
                    ConstructionManager.Instance.GoToWork();
            }
        );
    }
}
