using DataCenter;

namespace Realm;

/// <summary>The soldiers in a player's city, and the commanders that a new player begins with.</summary>
internal sealed class ArmyFeature : Feature
{
    // How many infantry and how many archers a new player has, all of the lowest tier.
    private const long FirstSoldiers = 500;

    // A civilization that favours archers begins with this many more archers, and this many fewer infantry.
    private const long MoreArchers = 300;

    // How many more of each kind of soldier a new player has with the option `Grown`.
    private const long GrownSoldiers = 8000;

    private const int FirstCommanders = 3;

    protected override void Begin()
    {
        Realm.Wallet.Handle(EStuffType.Soldier, (player, stuff) => Join(player, stuff.templateId, stuff.amount));
        On<CS_GET_STATISTIC_SOLDIER_AMOUNT>((player, _) => player.Send(new SC_GET_STATISTIC_SOLDIER_AMOUNT { amounts = CountAll(player) }));
        Command(
            "SoldierCreate",
            (Player player, int templateId, long amount) => Add(player, Trainable.Where(row => row.TemplateId == templateId), amount)
        );
        Command("AllSoldierCreate", (Player player, long amount) => Add(player, Trainable, amount));
    }

    public override void Create(Player player)
    {
        var army = player.Part<Army>();
        var people = Realm.Tables.CivilizationBasic.GetDataNode(player.Part<Character>().Civilization);
        var moreArchers =
            people?.StatList.Any(static gift => gift.RefNodeBy_StatId()?.TargetDataNode?.TargetId == nameof(EUnitCategory.Archery)) == true
                ? MoreArchers
                : 0;
        foreach (var soldier in Realm.Tables.Soldier.DataList)
            if (soldier is { UnitTier: 1, IsTrainable: true, UnitCategory: EUnitCategory.Infantry or EUnitCategory.Archery })
                army.Soldiers[(soldier.TemplateId, ESoldierState.Alive)] =
                    FirstSoldiers + (soldier.UnitCategory == EUnitCategory.Archery ? moreArchers : -moreArchers);
        var commanders = Realm.Feature<CommanderFeature>();
        // The player was promised this commander when choosing the civilization.
        var starterId = people?.CommanderNode.StarterId;
        foreach (var row in commanders.Playable.Where((row, index) => index < FirstCommanders || row.Id == starterId))
            army.Commanders.TryAdd(row.TemplateId, commanders.Make(row));
    }

    public override void Grow(Player player) => Add(player, Trainable, GrownSoldiers);

    public override void Login(Player player) =>
        player.Send(new SC_CHANGE_SOLDIER_DATA { updateReason = EUpdateReasonType.Init, latest = All(player) });

    /// <summary>Returns the power of all soldiers who can fight now or soon, at home or in troops.</summary>
    public override long PowerOf(Player player) =>
        Everywhere(player)
            .Where(static group => group.state is ESoldierState.Alive or ESoldierState.SligntDamaged or ESoldierState.Upgrading)
            .Sum(group => group.amount * (Realm.Tables.Soldier.GetDataNodeByIndex(group.templateId)?.GodPower ?? 0));

    /// <summary>
    /// Takes back the soldiers of a troop. The lightly wounded are healed, and the badly wounded go to the hospital. The dead are lost.
    /// </summary>
    public void ComeHome(Player player, IEnumerable<SoldierData> soldiers)
    {
        var well = soldiers.Where(static group => group.state is ESoldierState.Alive or ESoldierState.SligntDamaged);
        Change(player, EUpdateReasonType.TroopRemove, well.Select(static group => (group.templateId, ESoldierState.Alive, group.amount)));
        var wounded = soldiers.Where(static group => group.state == ESoldierState.HeavyDamaged);
        Realm.Feature<HospitalFeature>().Admit(player, wounded.Select(static group => (group.templateId, group.amount)));
    }

    /// <summary>Adds amounts, which may be negative, to the player's soldiers by kind and state, and tells the client.</summary>
    public void Change(Player player, EUpdateReasonType reason, IEnumerable<(int TemplateId, ESoldierState State, long Amount)> changes)
    {
        var soldiers = player.Part<Army>().Soldiers;
        var delta = new OBase.Type.SharedList<SoldierData>();
        foreach (var (templateId, state, amount) in changes)
        {
            soldiers[(templateId, state)] = Math.Max(0, soldiers.GetValueOrDefault((templateId, state)) + amount);
            delta.Add(SoldierData.Of(templateId, amount, state));
        }
        player.Send(
            new SC_CHANGE_SOLDIER_DATA
            {
                updateReason = reason,
                delta = delta,
                latest = All(player),
            }
        );
    }

    public bool Has(Player player, IEnumerable<SoldierData> wanted) =>
        wanted.All(one =>
            one.amount > 0 && player.Part<Army>().Soldiers.GetValueOrDefault((one.templateId, ESoldierState.Alive)) >= one.amount
        );

    private IEnumerable<DataCenter.Soldier.DataNode> Trainable => Realm.Tables.Soldier.DataList.Where(static row => row.IsTrainable);

    private void Add(Player player, IEnumerable<DataCenter.Soldier.DataNode> kinds, long amount) =>
        Change(player, EUpdateReasonType.Init, kinds.Select(row => (row.TemplateId, ESoldierState.Alive, amount)));

    private IEnumerable<SoldierData> Everywhere(Player player) =>
        All(player).Concat(Realm.Feature<MapFeature>().Marches.OwnedBy(player).SelectMany(static march => march.Troop.troop.soldierData));

    public List<StatisticSoldierAmount> CountAll(Player player) =>
        [
            .. Everywhere(player)
                .Where(static group => group.state is ESoldierState.Alive or ESoldierState.SligntDamaged)
                .GroupBy(static group => group.templateId, static group => group.amount)
                .Select(static kind => new StatisticSoldierAmount { templateId = kind.Key, amount = kind.Sum() }),
        ];

    private static OBase.Type.SharedList<SoldierData> All(Player player) =>
        new(player.Part<Army>().Soldiers.Select(one => SoldierData.Of(one.Key.TemplateId, one.Value, one.Key.State)));

    private void Join(Player player, int templateId, long amount) =>
        Change(player, EUpdateReasonType.SoldierTraining, [(templateId, ESoldierState.Alive, amount)]);
}
