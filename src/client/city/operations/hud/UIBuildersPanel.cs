using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Shows on the main screen what the city's builders do. A tap on a busy builder leads to speed-ups, one on an idle builder to something to
/// build.
/// </summary>
public sealed class UIBuildersPanel : UIWidget
{
    [Required]
    private List<UIBuilderRow> _rows;

    private static BuildManager Builders => BuildManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Builders.UpdateBuildQueueInfoEvent.Subscribe(_disposables, _ => Refresh());
        Builders.OnUpdatedObservable.Subscribe(_disposables, _ => Refresh());
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, _ => Refresh());
        Refresh();
    }

    // Outside the player's city only busy builders are shown.
    private void Refresh()
    {
        var isHome = CameraManager.Instance.CurrentViewCity.CurrentValue is { IsMine: true };
        var shown = Builders
            .BuildQueues.Where(queue => queue.UnderConstruction || isHome && Builders.IsAvailableBuildQueue(queue.QueueIndex))
            .ToArray();
        _rows.ShowEach(shown, static (row, queue) => row.SetData(queue));
    }
}

/// <summary>One builder's row: the work and its progress, or that the builder is idle.</summary>
public sealed class UIBuilderRow : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    [Required]
    private UITimerSlider _progress;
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
