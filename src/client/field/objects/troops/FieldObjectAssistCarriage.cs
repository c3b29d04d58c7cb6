using DataCenter;

namespace Verdanth;

/// <summary>What a carriage does. After `DoAssist` (delivered) and `Cancel` (called back) it is on its way home.</summary>
public enum EAssistCarriageState
{
    None,
    MoveToTarget,
    DoAssist,
    Cancel,
}

/// <summary>A carriage that brings goods to the city of an ally.</summary>
public sealed class FieldObjectAssistCarriage : FieldObjectErrandTroop
{
    /// <summary>The table's row for this carriage; null when there is none.</summary>
    public DataCenter.FieldObjectAssistCarriage.DataNode? Node =>
        Array.Find(DataContext.Tables.FieldObjectAssistCarriage.DataList, row => row.Index == Index);
    public EAssistCarriageState AssistCarriageState { get; private set; }

    /// <summary>
    /// The character id of the ally who gets the goods. `MoveTargetObjectId` is the id of the city to which the carriage drives.
    /// </summary>
    public long TargetObjectID { get; private set; }
    public IReadOnlyList<CurrencyData> CurrencyDatas { get; private set; } = [];

    public override string GetName() => Node is { } row ? StringTable.GetUIString($"TroopsPopupText_{row.Id}") ?? "" : "";

    public override Sprite? GetStateIcon() =>
        TroopResource.Instance.FindStateIcon(
            AssistCarriageState is EAssistCarriageState.DoAssist or EAssistCarriageState.Cancel
                ? TroopState.ReturningHome
                : TroopState.Moving
        );

    public override IEnumerable<(ECurrencyType Type, long Amount)> GetCargo() =>
        AssistCarriageState == EAssistCarriageState.DoAssist ? [] : CurrencyDatas.Select(static one => (one.type, one.amount));

    public static EAssistCarriageState GetAssistCarriageState(bool assist, bool cancel) =>
        (assist, cancel) switch
        {
            (true, _) => EAssistCarriageState.DoAssist,
            (_, true) => EAssistCarriageState.Cancel,
            _ => EAssistCarriageState.MoveToTarget,
        };

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        AssistCarriageState = EAssistCarriageState.None;
        UpdateOwnData(serverData);
    }

    public override void UpdateOwnData(FieldObjectData record)
    {
        if (record is not AssistCarriageObjectData carriage)
            return;
        Index = carriage.index;
        CharacterId = carriage.characterId;
        CurrencyDatas = carriage.assistCurrencyData;
        TakeOwner(carriage.characterName, carriage.allianceId, carriage.allianceInitial);
        TakeWay(carriage.moveData, carriage.position);
        TakeState(carriage.targetObjectId, GetAssistCarriageState(carriage.doAssist, carriage.isCanceled));
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateAssistCarriageData carriage)
        {
            base.Update(update);
            return;
        }
        TakeOwner(carriage.characterName, carriage.allianceId, carriage.allianceInitial);
        TakeState(carriage.targetObjectId, GetAssistCarriageState(carriage.doAssist, carriage.isCanceled));
    }

    /// <summary>Calls the carriage back. Does nothing when it is already on its way home.</summary>
    public override void RequestMoveToHome()
    {
        if (AssistCarriageState == EAssistCarriageState.MoveToTarget)
            NetworkManager.Instance.SendToServer(new CS_ASSIST_CANCEL { index = Index }, ignoreTimeoutMsg: true);
    }

    private void TakeState(long targetId, EAssistCarriageState state)
    {
        var old = AssistCarriageState;
        TargetObjectID = targetId;
        AssistCarriageState = state;
        if (old != state)
            OnStateIconChanged.Raise();
    }
}
