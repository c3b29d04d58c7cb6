namespace Verdanth.Entries;

/// <summary>
/// Starts and ends the warnings of troops that march to something of the player's. `EarlyWarningManager` changes their source when the
/// player enters an adventure, visits a world or returns.
/// </summary>
internal sealed class EarlyWarningEntry : GameFeature
{
    protected override void Bind() => On<UC_EARLYWARNING>(message => EarlyWarningPortableManager.Instance.OnUC_EARLYWARNING(message));

    public override void EndLogin()
    {
        EarlyWarningManager.Instance.Initialize();
        _ = LastWords.Instance;
        var marks = SpatialUIManager.Instance;
        MyTroopContextMananger.Instance.OnUpdatedLatestTroopTargetSummaryData.Listen(marks.Life, marks.UpdatePathOutViewport);
        FieldObjectContextManager.Instance.OnSpawnOrDespawn.Subscribe(marks.Life, _ => marks.UpdatePathOutViewport());
        FieldManager.Instance.OnClientFieldTypeChanged.Subscribe(marks.Life, _ => marks.UpdatePathOutViewport());
    }

    public override void ClearWorld() => EarlyWarningManager.Instance.Release();

    public override void Visiting() => EarlyWarningManager.Instance.InitializeWithPortable();
}
