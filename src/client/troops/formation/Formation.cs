using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A troop that is being formed for a march or for an adventure: its commanders, and its soldiers, who never exceed its capacity. It begins
/// with a proposal that suits the target.
/// </summary>
public sealed partial class Formation
{
    private static readonly EUnitCategory[] Categories =
    [
        EUnitCategory.Infantry,
        EUnitCategory.Archery,
        EUnitCategory.Cavalry,
        EUnitCategory.Siege,
    ];

    /// <summary>Proposes a troop that suits the plan's target, or `purpose` if it is given.</summary>
    public Formation(MarchPlan plan, AdventureSlot? slot = null, EUnitPrioritySet? purpose = null)
    {
        (Plan, Slot) = (plan, slot);
        UnitPrioritySet = purpose ?? MySoldierContextManager.GetUnitPrioritySet(plan.Target);
        if (slot?.DefaultTroop is { } troop)
        {
            SetCommanders(Commanders.GetCommander(troop.PrimaryCommanderId), Commanders.GetCommander(troop.SecondaryCommanderId));
            foreach (var group in troop.Soldiers)
                RowOf(group.templateId)?.CurrentAmount += group.amount;
            TrimToCapacity();
            return;
        }
        var main = ForcedTutorialBattleManager.IsBattleAhead ? Starter : GetSortedCommanders().FirstOrDefault();
        SetCommanders(main, ProposeSecondTo(main));
        FillAutoSoldier();
    }

    // Copies a formation with other commanders and without soldiers, to measure its power under them.
    private Formation(Formation model, CommanderData leader, CommanderData? second)
    {
        (Plan, Slot, UnitPrioritySet) = (model.Plan, model.Slot, model.UnitPrioritySet);
        SetCommanders(leader, second);
    }

    /// <summary>Returns a formation for a slot in an adventure's line-up.</summary>
    public static Formation Of(AdventureSlot slot) =>
        new(new MarchPlan(Vector2.Zero, null, ETargetType.AdventureTroopSetting, null, []), slot);

    public MarchPlan Plan { get; }

    /// <summary>The slot in an adventure's line-up; null for a march on the map.</summary>
    public AdventureSlot? Slot { get; }

    public EUnitPrioritySet UnitPrioritySet { get; }

    /// <summary>The main commander; null when no commander is free.</summary>
    public CommanderData? Primary { get; private set; }

    public CommanderData? Secondary { get; private set; }

    /// <summary>The most soldiers that the troop can have; never below 0.</summary>
    public long Capacity { get; private set; }

    /// <summary>
    /// Raised when a commander has changed, and with it perhaps the kinds of soldiers and their order. `Changed` is raised next.
    /// </summary>
    public Signal CommandersChanged { get; } = new();

    /// <summary>Raised once after each change of the formation.</summary>
    public Signal Changed { get; } = new();

    private static CommanderManager Commanders => CommanderManager.Instance;

    // The commander who leads the troop in the tutorial's battle.
    private static CommanderData? Starter =>
        Commanders.GetCommander(MyCharacterContextManager.Instance.CivilizationDataNode?.CommanderNode.StarterId ?? "");

    public bool IsFree(CommanderData commander) =>
        Slot is null ? commander.State == ECommanderStateType.InCity : !Slot.TakenCommanders.Contains(commander.TemplateId);

    public bool CanBeSecond(CommanderData commander) => commander != Primary && IsFree(commander);

    /// <summary>
    /// A free commander under whom the whole troop would have more power; null when there is none. Also null for gathering, where other
    /// values than power count, and for joining a rally, in which only its leader's commanders count.
    /// </summary>
    public CommanderData? StrongerLeader
    {
        get
        {
            if (Primary is null || UnitPrioritySet == EUnitPrioritySet.Gather || Plan.TargetType == ETargetType.RallyJoin)
                return null;
            var strongest = Commanders.CommanderList.Where(one => CanBeSecond(one) && one != Secondary).MaxBy(PowerUnder);
            return strongest is not null && PowerUnder(strongest) > BestPowerOf(Primary, Secondary) ? strongest : null;
        }
    }

    /// <summary>
    /// Changes the main commander, and chooses the soldiers anew. A second commander leaves the troop. A new one is only proposed if the
    /// main commander before could not have a second.
    /// </summary>
    public void ChoosePrimary(CommanderData commander)
    {
        if (commander == Primary)
            return;
        SetCommanders(commander, GetSecondUnder(commander));
        FillAutoSoldier();
        RaiseCommandersChanged();
    }

    /// <summary>
    /// Changes the second commander. If the capacity shrinks, soldiers of the last rows are removed; if it grows, soldiers are added.
    /// </summary>
    public void ChooseSecondary(CommanderData commander)
    {
        if (Primary?.IsPossibleRegisterSubCommander() != true || !CanBeSecond(commander))
            return;
        SetSecondary(commander);
        TrimToCapacity();
        FillAutoSoldier();
        RaiseCommandersChanged();
    }

    public void RemoveSecondary()
    {
        SetSecondary(null);
        if (SoldierCount > Capacity)
        {
            EmptyRows();
            FillAutoSoldier();
        }
        RaiseCommandersChanged();
    }

    /// <summary>Updates the capacity after a bonus has begun or ended.</summary>
    public void TakeStats()
    {
        Capacity = ComputeCapacity();
        TrimToCapacity();
        RaiseChanged();
    }

    /// <summary>
    /// Updates the rows after soldiers have come home, left or been wounded. The chosen amounts stay, as far as there are enough soldiers.
    /// </summary>
    public void TakeSoldiers()
    {
        _rows = GetFreeSoldiers()
            .ConvertAll(kind =>
            {
                var row = RowOf(kind.TemplateId) ?? new UISoldierSliderItemViewData(kind);
                row.Take(kind);
                return row;
            });
        RaiseChanged();
    }

    /// <summary>Returns the free commanders, the most suitable for the target first.</summary>
    public IEnumerable<CommanderData> GetSortedCommanders()
    {
        Func<CommanderData, double> rarity = static one => (int)one.RarityType;
        Func<CommanderData, double> strength = static one => one.Stats.GetTotalTroopsADH();
        Func<CommanderData, double> power = static one => one.GetTotalGodPower();
        Func<CommanderData, double> troops = static one => one.GetAvailableTroopsCount();
        Func<CommanderData, double> load = static one => one.GetAbilityAndSkillValue(EStatType.TroopsLoadage);
        Func<CommanderData, double> gathering = one =>
            one.GetAbilityAndSkillValue(
                EStatType.SpeedUp_Gathering,
                EStatTargetType.Currency,
                GatherPoint?.DataNode?.ResourceDataNode.StuffId ?? ""
            );
        Func<CommanderData, double> againstTarget = one =>
            one.Stats.GetTotalTroopsADH(EStatTargetType.FieldObjectType, $"{Plan.Target?.GetObjectType()}", specificTarget: true);

        Func<CommanderData, double>[] keys = UnitPrioritySet switch
        {
            EUnitPrioritySet.Normal => [power, rarity, strength, troops],
            EUnitPrioritySet.Gather => [gathering, load, troops, rarity, power],
            _ => [power, rarity, againstTarget, strength, troops],
        };
        var sorted = Commanders.CommanderList.Where(IsFree).OrderByDescending(keys[0]);
        foreach (var key in keys.Skip(1))
            sorted = sorted.ThenByDescending(key);
        return sorted.ThenByDescending(static one => one.TemplateId);
    }

    /// <summary>Puts the formed troop into its slot in the adventure's line-up.</summary>
    public void Place() =>
        Slot?.SetTroop(
            Primary?.TemplateId ?? 0,
            Secondary?.TemplateId ?? 0,
            _rows
                .Where(static row => row.CurrentAmount > 0)
                .ToDictionary(static row => row.Soldier.TemplateId, static row => row.CurrentAmount)
        );

    private CommanderData? ProposeSecondTo(CommanderData? main) =>
        main?.IsPossibleRegisterSubCommander() == true ? GetSortedCommanders().FirstOrDefault(one => one != main) : null;

    // Returns the second commander that is proposed when `leader` becomes the main one; null when the present main commander allows a
    // second already.
    private CommanderData? GetSecondUnder(CommanderData leader) =>
        Primary?.IsPossibleRegisterSubCommander() == true ? null : ProposeSecondTo(leader);

    private long PowerUnder(CommanderData leader) => BestPowerOf(leader, GetSecondUnder(leader));

    private long BestPowerOf(CommanderData leader, CommanderData? second)
    {
        var trial = new Formation(this, leader, second);
        trial.TakeStrongest();
        return trial.CommanderGodPower + trial.SoldierGodPower;
    }

    // Sets both commanders and makes new rows, all with 0 soldiers. The main commander decides their order.
    private void SetCommanders(CommanderData? main, CommanderData? sub)
    {
        Primary = main;
        SetSecondary(sub);
        _rows = GetFreeSoldiers().ConvertAll(static kind => new UISoldierSliderItemViewData(kind));
    }

    private List<LatestSoldierInfo> GetFreeSoldiers() =>
        MySoldierContextManager.Instance.GetSortedSoldierInfos(
            UnitPrioritySet,
            GetSpecialUnitCategory(),
            Slot is not null,
            Slot?.TakenSoldiers
        );

    private void SetSecondary(CommanderData? commander)
    {
        Secondary = commander;
        Capacity = ComputeCapacity();
        LoadedDeckNumber = null;
    }

    // Returns the kind of soldier that the main commander strengthens most; None when he strengthens all kinds alike.
    private EUnitCategory GetSpecialUnitCategory()
    {
        var best = Categories.MaxBy(BonusFor);
        return BonusFor(best) > Categories.Min(BonusFor) ? best : EUnitCategory.None;

        float BonusFor(EUnitCategory category) => Primary?.Stats.GetTotalTroopsADH(EStatTargetType.UnitCategory, category.ToString()) ?? 0;
    }

    private long ComputeCapacity() =>
        Primary is null ? 0 : Math.Max(0, Math.Min(CharacterHelper.GetAvailableSoldierTotalCount(Primary, Secondary), GetRoomAtTarget()));

    /// <summary>Returns how many more soldiers the target takes, whoever leads them.</summary>
    public long GetRoomAtTarget()
    {
        switch (Plan.TargetType)
        {
            case ETargetType.Rally:
                var rally = (long)(StatManager.Instance.GetStatFormula("TotalRallyTroopUnitAmount")?.GetResult() ?? 0);
                return Math.Min(rally, Plan.Target?.GetRallyTroopUnitAmountLimitCount() ?? rally);
            case ETargetType.RallyJoin when Plan.RallyToJoin is { } joined:
                return joined.Room;
            case ETargetType.Stay when Plan.Target is IFieldObjectStayable place && AllianceUtil.GetStationMaxTroopSize(place) > 0:
                return AllianceUtil.GetStationMaxTroopSize(place)
                    - CountAlive(Plan.Station?.stayTroops)
                    - CountAlive(Plan.Station?.followTroops);
            case ETargetType.AdventureTroopSetting:
                return MySoldierContextManager.Instance.StatisticSoldierInfos.SoldierTotalAmount;
            default:
                return long.MaxValue;
        }
    }

    private static long CountAlive(IEnumerable<StationTroopData>? troops) =>
        troops
            ?.SelectMany(static troop => troop.soldierData)
            .Where(static group => group.state == ESoldierState.Alive)
            .Sum(static group => group.amount)
        ?? 0;

    /// <summary>Loads the pictures of the troop's figures in advance: they are needed as soon as the troop is sent.</summary>
    public void ExpectPictures() =>
        ViewPictures.ExpectArmy(Primary?.TemplateId ?? 0, Secondary?.TemplateId ?? 0, GetSoldierList(), isMarching: true);

    private void RaiseCommandersChanged()
    {
        CommandersChanged.Raise();
        RaiseChanged();
    }

    private void RaiseChanged()
    {
        if (SoldierCount != _loadedSoldierCount)
            LoadedDeckNumber = null;
        Changed.Raise();
    }
}
