/*
 * Ties the warnings to the session: login takes them from the game server's summaries, a visit
 * from the polled utility server, and clearing the world drops them.
 */
using Engine;
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>Warnings of those who march on the player. The fields switch their source when they are entered.</summary>
internal sealed class EarlyWarningFeature : GameFeature
{
    /// <summary>
    /// Messages without `isUpdate` are dropped there, so the present list stays.
    /// </summary>
    protected override void Bind() => On<UC_EARLYWARNING>(message => EarlyWarningPortableManager.Instance.OnUC_EARLYWARNING(message));

    public override void EndLogin()
    {
        EarlyWarningManager.Instance.Initialize();
        _ = LastWords.Instance;
        var marks = SpatialUIManager.Instance;
        // These three subscriptions end with `marks.Life`, not with `ClearWorld`.
        MyTroopContextMananger.Instance.OnUpdatedLatestTroopTargetSummaryData.Listen(marks.Life, marks.UpdatePathOutViewport);
        FieldObjectContextManager.Instance.OnSpawnOrDespawn.Subscribe(marks.Life, _ => marks.UpdatePathOutViewport());
        FieldManager.Instance.OnClientFieldTypeChanged.Subscribe(marks.Life, _ => marks.UpdatePathOutViewport());
    }

    public override void ClearWorld() => EarlyWarningManager.Instance.Release();

    /// <summary>
    /// Also stops listening to the summaries, which would otherwise overwrite the polled list.
    /// </summary>
    public override void Visiting() => EarlyWarningManager.Instance.InitializeWithPortable();
}
