using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Soldiers are trained and lead out; commanders go with them.</summary>
internal sealed class ArmyFeature : Feature
{
    private const long FirstSoldiers = 500;
    private const int FirstCommanders = 3;

    protected override void Begin()
    {
        On<CS_SOLDIER_TRANINING>(Train);
        Realm.Wallet.Handle(EStuffType.Soldier, (player, stuff) => Join(player, stuff.templateId, stuff.amount));
        On<CS_INIT_TROOP_DECK>((player, _) => player.Send(new SC_INIT_TROOP_DECK()));
        Realm
            .Feature<TimeJobFeature>()
            .Handle(
                ETimeJobType.SoldierTraining,
                (player, job) => Join(player, job.templateId, job.amount),
                cancelled: (player, job) => Realm.Feature<WalletFeature>().Give(player, Price(job.templateId, job.amount))
            );
    }

    public override void Create(Player player)
    {
        var army = player.Part<Army>();
        foreach (var soldier in Realm.Tables.Soldier.DataList)
            if (soldier is { UnitTier: 1, IsTrainable: true })
                army.Soldiers[(soldier.TemplateId, ESoldierState.Alive)] = FirstSoldiers;
        foreach (
            var commander in Realm
                .Tables.CommanderBasic.DataList.Where(one => one.UseAble)
                .OrderBy(one => one.DisplayOrder)
                .Take(FirstCommanders)
        )
            army.Commanders[commander.TemplateId] = new CommanderData
            {
                templateId = commander.TemplateId,
                grade = 1,
                level = 1,
                skillLevels =
                [
                    .. Enumerable
                        .Range(0, commander.SkillList.Length)
                        .Select(index => new CommanderSkillLevel { index = index, level = index == 0 ? 1 : 0 }),
                ],
            };
    }

    public override void Keep(Player player)
    {
        var away = player.Part<Army>().Away;
        away.Clear();
        away.AddRange(
            Realm.Feature<MapFeature>().Marches.Of(player).OfType<UserTroopData>().SelectMany(static troop => troop.troop.soldierData)
        );
    }

    // Nobody marches on while the realm rests: they are all at home again.
    public override void Return(Player player)
    {
        var army = player.Part<Army>();
        foreach (var one in army.Away)
            army.Soldiers[(one.templateId, ESoldierState.Alive)] =
                army.Soldiers.GetValueOrDefault((one.templateId, ESoldierState.Alive)) + one.amount;
        army.Away.Clear();
        foreach (var commander in army.Commanders.Values)
            commander.state = ECommanderStateType.InCity;
    }

    public override void Login(Player player)
    {
        player.Send(new SC_INIT_COMMANDER_DATA { commanders = [.. player.Part<Army>().Commanders.Values] });
        player.Send(new SC_CHANGE_SOLDIER_DATA { updateReason = EUpdateReasonType.Init, latest = All(player) });
    }

    /// <summary>Moves soldiers between states; `None` of a state takes them from or to nowhere. The client learns of it.</summary>
    public void Change(Player player, EUpdateReasonType reason, IEnumerable<(int TemplateId, ESoldierState State, long Amount)> changes)
    {
        var soldiers = player.Part<Army>().Soldiers;
        var delta = new OBase.Type.SharedList<SoldierData>();
        foreach (var (templateId, state, amount) in changes)
        {
            soldiers[(templateId, state)] = Math.Max(0, soldiers.GetValueOrDefault((templateId, state)) + amount);
            delta.Add(
                new SoldierData
                {
                    templateId = templateId,
                    state = state,
                    amount = amount,
                }
            );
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

    public void SetCommander(Player player, int templateId, ECommanderStateType state)
    {
        if (!player.Part<Army>().Commanders.TryGetValue(templateId, out var commander))
            return;
        commander.state = state;
        player.Send(new SC_CHANGE_COMMANDER_DATA { updated = [commander] });
    }

    private static OBase.Type.SharedList<SoldierData> All(Player player) =>
        new(
            player
                .Part<Army>()
                .Soldiers.Select(one => new SoldierData
                {
                    templateId = one.Key.TemplateId,
                    state = one.Key.State,
                    amount = one.Value,
                })
        );

    private void Train(Player player, CS_SOLDIER_TRANINING message)
    {
        var jobs = Realm.Feature<TimeJobFeature>();
        var result = EResultCS.FailedSoldierTraining;
        if (
            Realm.Tables.Soldier.GetDataNodeByIndex(message.templateId) is { IsTrainable: true } row
            && message.amount is > 0 and < 1_000_000
            && player.Part<City>().Buildings.ContainsKey(message.objectId)
        )
        {
            var seconds = Math.Max(1, (long)row.TrainingTime * message.amount);
            if (jobs.Of(player).Any(job => job.jobType == ETimeJobType.SoldierTraining && job.buildingObjectId == message.objectId))
                result = EResultCS.FailedSoldierTrainingAlreadyTraining;
            else
                result = Realm.Feature<WalletFeature>().Pay(player, Price(message.templateId, message.amount));
            if (result == EResultCS.Success)
            {
                if (message.byInstant)
                    Join(player, message.templateId, message.amount);
                else
                    jobs.Start(
                        player,
                        new TimeJobData
                        {
                            jobType = ETimeJobType.SoldierTraining,
                            buildingObjectId = message.objectId,
                            templateId = message.templateId,
                            amount = message.amount,
                            needTime = (int)Math.Min(int.MaxValue, seconds),
                        }
                    );
            }
        }
        player.Send(new SC_SOLDIER_TRAINING { result = result });
    }

    private void Join(Player player, int templateId, long amount) =>
        Change(player, EUpdateReasonType.SoldierTraining, [(templateId, ESoldierState.Alive, amount)]);

    private List<StuffData> Price(int templateId, long amount) =>
        [
            .. (Realm.Tables.Soldier.GetDataNodeByIndex(templateId)?.TrainingCostList ?? [])
                .Select(cost => Realm.ToStuff(cost.StuffType, cost.StuffId, cost.StuffAmount * amount))
                .OfType<StuffData>(),
        ];
}
