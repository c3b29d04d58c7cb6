using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The player as the ruler of the city: the combat power, the state of wall and guard post, and warnings of attacks.</summary>
public sealed class GovernorManager : ComponentSingleton<GovernorManager>
{
    // `HoldGodPower` ends after this time, since the server's reply that would end it may never come.
    private const double LongestHoldSeconds = 3;

    private readonly Dictionary<EGodPowerType, Func<long>> _powers = [];
    private readonly Lifetime _governorAttacked = new();
    private int _powerHolds;

    public CharacterInfo CharacterInfo { get; } = new();
    public WallStatusData WallStatusData { get; } = new();
    public GuardPostData GuardPostData { get; } = new();

    /// <summary>True when the server has sent the player's character.</summary>
    public bool IsLoginEnd { get; private set; }

    /// <summary>Raised with the number of action points that a troop has spent.</summary>
    public Subject<long> SpentAciontPointObservable { get; } = new();

    /// <summary>
    /// Sets how a part of the combat power is added up. The feature behind that part also calls `UpdateGodPower` whenever the part changes.
    /// </summary>
    public void SetGodPower(EGodPowerType type, Func<long> sum)
    {
        _powers[type] = sum;
        UpdateGodPower();
    }

    /// <summary>
    /// Keeps the shown combat power unchanged while an animation carries a gain to the counter. Ends when the returned token is disposed,
    /// or after a few seconds; then the power is calculated again.
    /// </summary>
    public IDisposable HoldGodPower()
    {
        _powerHolds++;
        var hold = Disposable.Create(() =>
        {
            _powerHolds--;
            UpdateGodPower();
        });
        Life.Run(async token =>
        {
            await Wait.Seconds(LongestHoldSeconds, token);
            hold.Dispose();
        });
        return hold;
    }

    public void UpdateGodPower()
    {
        if (_powerHolds > 0)
            return;
        foreach (var (type, sum) in _powers)
            CharacterInfo.GodPowers[type] = sum();
        // `Sum` would throw an exception if a server sent impossible numbers.
        CharacterInfo.GodPowerReactive.Value = CharacterInfo.GodPowers.Values.Aggregate(0L, static (sum, power) => sum + power);
        BWKelvarManager.Instance.Kelvar.SendAssignInfoUser("combatpower", CharacterInfo.GodPower.ToString());
    }

    public void OnSC_CHANGE_CHARACTER_DATA() => IsLoginEnd = true;

    public static void OnSC_CHANGE_CURRENCY_DATA() => ReddotManager.Instance.Refresh();

    /// <summary>Refreshes the badges if points have changed on which a badge depends.</summary>
    public static void OnSC_CHANGE_POINT_DATA(SC_CHANGE_POINT_DATA message)
    {
        if (
            message.updated.Exists(static point =>
                point.type
                    is EPointType.DailyQuestPoint
                        or EPointType.CureSupportPoint
                        or EPointType.AllianceFundingRemainCount
                        or EPointType.ActionPointFreeChargeCount
            )
        )
            ReddotManager.Instance.Refresh();
    }

    public void OnSC_GET_WALL_STATUS_INFO(SC_GET_WALL_STATUS_INFO message) => WallStatusData.Update(message.info);

    public void OnSC_GET_GUARD_POST_INFO(SC_GET_GUARD_POST_INFO message) => GuardPostData.CurrentHp.Value = message.info.hp;

    public void UpdateTroopActionPoint(SC_TROOP_ACTION_POINT_SPEND message) => SpentAciontPointObservable.OnNext(message.amount);

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager.Instance.CurrentViewCity.Subscribe(Life, WatchOwnCity);
        WallStatusData.CurrentState.Subscribe(Life, TellFire);
        var city = VillageManager.MyVillageData;
        Observable
            .Merge(
                city.OnVillageDataInitializeObservable.AsUnitObservable(),
                city.OnBuildingAddedObservable.AsUnitObservable(),
                city.OnBuildingDeleteObservable.AsUnitObservable()
            )
            .Subscribe(Life, _ => UpdateGodPower());
        SetGodPower(
            EGodPowerType.BuildingGodPower,
            () =>
                city
                    .VillageEntireBuildingsData.Where(static building => !BuildManager.Instance.IsUnfinished(building.BuildingOId))
                    .Sum(static building => (long)building.LevelData.GodPower)
        );
    }

    // Tells the player that the city burns, since this cannot be seen on the map or in another city.
    private static void TellFire(ESocialBuildingState state)
    {
        if (state == ESocialBuildingState.Burning)
            UIToastManager.Instance.ShowToastFormat("CityBurns", DataContext.Tables.BuildingWall.DataNode.FireFightCostNode.StuffAmount);
    }

    // Warns of attacks on the player's own city while another city is in view.
    private void WatchOwnCity(IViewedCity? viewed)
    {
        _governorAttacked.Clear();
        if (viewed is not { IsMine: false } || MyCharacterContextManager.Instance.MyCityData is not { } city)
            return;
        if (city.BattleState == EBattleState.Battle)
            Warn();
        city.OnBattleStateChanged.Listen(
            _governorAttacked,
            _ =>
            {
                if (city.BattleState == EBattleState.Battle)
                    Warn();
            }
        );

        static void Warn() =>
            UIToastManager.Instance.ShowToast("CameraNotice_FieldView", StringTable.GetUIToastTextString("LOD_ZoomIn_Attacked_MY_Castle"));
    }
}
