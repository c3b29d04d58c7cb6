using Engine;

namespace Verdanth;

/// The city's builders, each with what he works on.
public sealed class UIHUDBuildQueue : UIWidget
{
    [Required] private UIBaseItemList _builders = null!;

    private static BuildManager Builders => BuildManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Builders.UpdateBuildQueueInfoEvent.Subscribe(_disposables, _ => ShowBuilders());
        Builders.OnUpdatedObservable.Subscribe(_disposables, _ => ShowBuilders());
        ShowBuilders();
    }

    // One who was sent away still ends his work.
    private void ShowBuilders()
    {
        var there = Builders.BuildQueues.Where(static queue => queue.UnderConstruction || Builders.IsAvailableBuildQueue(queue.QueueIndex)).ToArray();
        _builders.AddOrUpdateItems<UIHUDBuilder>(there.Length, (index, row) => row.SetData(there[index]));
    }
}
