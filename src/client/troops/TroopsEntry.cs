namespace Verdanth.Entries;

/// <summary>The player's stats, buffs, soldiers and own troops.</summary>
internal sealed class TroopsEntry : GameFeature
{
    private static MyTroopContextMananger Context => MyTroopContextMananger.Instance;
    private static MySoldierContextManager Soldiers => MySoldierContextManager.Instance;
    private static TroopManager Troops => TroopManager.Instance;
    private static GovernorManager Governor => GovernorManager.Instance;

    protected override void Bind()
    {
        On<SC_CHANGE_STAT_DATA>(message => StatManager.Instance.OnSC_CHANGE_STAT_DATA(message));
        On<SC_CHANGE_ALLIANCE_STAT_DATA>(message => StatManager.Instance.OnSC_CHANGE_ALLIANCE_STAT_DATA(message.added, message.deleted));
        On<SC_CHANGE_BUFF_DATA>(message => BuffManager.Instance.OnSC_CHANGE_BUFF_DATA(message));
        On<SC_CHANGE_SOLDIER_DATA>(ChangeSoldiers);
        On<SC_STATISTIC_SOLDIER_AMOUNT>(message => Soldiers.StatisticSoldierInfos.UpdateData(message.amounts));
        On<SC_TROOP_ACTION_POINT_SPEND>(message => Governor.UpdateTroopActionPoint(message));
        On<SC_CHANGE_TROOP_TARGET_SUMMARY_DATA>(message => Context.UpdateTroopTargetSummaryData(message));
        On<SC_INIT_CHARACTER_OBJECT_DATA>(InitObjects);
        On<SC_CHANGE_CHARACTER_OBJECT_DATA>(ChangeObjects);
        On<SC_TROOP_MOVE_OBJECT>(static message => TakeOrderReply(message.result));
        On<SC_TROOP_MOVE_POSITION>(static message => TakeOrderReply(message.result));
        On<SC_TROOP_STOP>(static message => TakeOrderReply(message.result));
    }

    public override void Start()
    {
        StatManager.Instance.StatChanged.Subscribe(StatManager.Instance.Disposables, static _ => SyncGatherers());
        CommanderManager.Instance.OnCommandersUpdated.Listen(StatManager.Instance.Disposables, SyncGatherers);
    }

    public override void EndLogin()
    {
        // Asks the server how much the gathering troops have gathered. This must wait for the end of the login: only then is it known where
        // each troop stays.
        foreach (var troop in Troops.GetPlayerUserTroops())
            troop.FollowGathering();
        Governor.SetGodPower(
            EGodPowerType.SoldierGodPower,
            static () =>
                Soldiers.GetSoldierInfoInCity().Concat(Context.GetSoldierInfosInWholeTroops()).Sum(static kind => kind.TotalGodPower)
        );
    }

    public override void Arrived() => TroopDeckManager.Instance.InitDeckData().Forget();

    public override void ClearWorld()
    {
        Context.ClearData();
        Troops.ClearData();
    }

    // Asks the server anew what the player's troops gather, since changed stats and commanders change their pace.
    private static void SyncGatherers()
    {
        foreach (var troop in Troops.GetPlayerUserTroops())
            if (troop.GatherUpdater is { IsGathering: true } work)
                work.SyncGahterData(work.ObjectId).Forget();
    }

    private static void TakeOrderReply(EResultCS result)
    {
        if (result != EResultCS.Success)
            Troops.OnOrderRefused();
    }

    private static void ChangeSoldiers(SC_CHANGE_SOLDIER_DATA message)
    {
        Soldiers.UpdateSoldierData(message);
        // For other reasons, the power on the main screen is updated later: when the icons of trained or healed soldiers have flown to the
        // number, or when the troop of soldiers who set out is on the map.
        if (message.updateReason is EUpdateReasonType.Init or EUpdateReasonType.Battle or EUpdateReasonType.TroopRemove)
            Governor.UpdateGodPower();
    }

    private void InitObjects(SC_INIT_CHARACTER_OBJECT_DATA message)
    {
        // The troops of the tutorial's battle stay: the server does not know them, and would not send them again.
        if (!ForcedTutorialBattleManager.IsBattleAhead)
            ClearWorld();
        foreach (var city in message.objects.OfType<CityData>())
            MyCharacterContextManager.Instance.SpawnMyCity(city);
        Add(message.objects);
    }

    // Updates the soldiers in the troops first, then the troops on the map, and last the power, which counts those soldiers.
    private static void ChangeObjects(SC_CHANGE_CHARACTER_OBJECT_DATA message)
    {
        Add(message.added);
        Context.UpdateUserTroopData(message.updated.OfType<UserTroopData>());
        foreach (var record in message.updated)
            Troops.On_Update_TROOP_DATA(record);
        if (message.deleted.Count > 0)
        {
            Context.DeleteUserTroopData(message.deleted);
            Troops.On_Delete_SCOUT_OR_TROOP_DATA(message.deleted);
        }
        Governor.UpdateGodPower();
    }

    private static void Add(IEnumerable<FieldObjectData> records)
    {
        foreach (var record in records)
        {
            if (record is UserTroopData troop)
                Context.AddUserTroopData(troop);
            if (record is UserTroopData or ScoutObjectData or AssistCarriageObjectData)
                Troops.OnAddUserTroopData(record);
        }
    }
}
