using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What the player's troops have won in fights. They carry it home, and the server counts it there: until then only the reports tell of it.
/// </summary>
public sealed class SpoilsManager : VanillaSingleton<SpoilsManager>
{
    // Older reports come with every login.
    private static readonly TimeSpan NewsTime = TimeSpan.FromMinutes(1);

    private readonly Dictionary<int, (double Time, List<StuffData> Spoils)> _lastWins = [];

    // By the troop's main commander. What its soldiers carry off stands in the troop's own record.
    private readonly Dictionary<int, List<StuffData>> _onTheWay = [];

    // Brought home, and not shown yet.
    private readonly List<StuffData> _unloaded = [];
    private Lifetime _heldCounters = new();

    /// <summary>The main commander's id.</summary>
    public Signal<int> OnWon { get; } = new();

    /// <summary>What its last fight brought in, if that ended within the last seconds.</summary>
    public IReadOnlyList<StuffData> JustWon(int commanderId)
    {
        const double Seconds = 5;
        var (time, spoils) = _lastWins.GetValueOrDefault(commanderId);
        return spoils is not null && GameClock.RealTime - time < Seconds ? spoils : [];
    }

    public void TakeReport(int commanderId, GlobalLogSchema report)
    {
        if (commanderId == 0 || report.result != EBattleResult.Win || TimeUtil.Now - report.endTime > NewsTime)
            return;
        var mine = report.localSummaryLogs.ConvertAll(static log => log.me);
        var rewards = mine.SelectMany(static side => side.npcReward.stuffs).ToList();
        // Of a rally's troops each carries its own.
        var plunder = mine.SelectMany(static side => side.cityLoot.lootData)
            .Where(static troop => MyCharacterContextManager.Instance.IsMyCharacter(troop.name))
            .SelectMany(static troop => troop.currencies);
        var spoils = Merge([.. rewards, .. plunder.Select(static one => ToStuff(one.type, one.amount))]);
        if (spoils.Count == 0)
            return;
        _lastWins[commanderId] = (GameClock.RealTime, spoils);
        // After a restart, or a fight at the gate, the troop may be home before its report is read, and its commander out again.
        if (TroopManager.Instance.GetPlayerUserTroops().Any(troop => troop.PrimaryCommanderId == commanderId && troop.NpcKillCount > 0))
            _onTheWay[commanderId] = [.. _onTheWay.GetValueOrDefault(commanderId) ?? [], .. rewards];
        OnWon.Raise(commanderId);
    }

    /// <summary>
    /// Shows in so many seconds what the troop has brought, which then flies to where it is counted: as soon as no window lies over that. In
    /// an adventure nothing is shown of it.
    /// </summary>
    public void UnloadAtHome(FieldObjectUserTroop troop, float seconds)
    {
        _onTheWay.Remove(troop.PrimaryCommanderId, out var won);
        if (!FieldGame.Current.CanSpawn(troop.FieldObjectDataType))
            return;
        var home = Merge([.. won ?? [], .. troop.LoadedResources.Select(static one => ToStuff(one.currencyType, one.amount))]);
        if (home.Count == 0)
            return;
        // The server counts it at once.
        foreach (var one in home)
            if (one.type == EStuffType.Currency)
                TrailEffectManager.Instance.LockCurrencyAmountText((ECurrencyType)one.templateId).EndWith(_heldCounters);
        var isWaiting = _unloaded.Count > 0;
        _unloaded.AddRange(home);
        if (!isWaiting)
            Disposables.Run(token => ShowUnloaded(seconds, token));
    }

    private async Task ShowUnloaded(float seconds, CancellationToken token)
    {
        if (seconds > 0)
            await Wait.Seconds(seconds, token);
        await Wait.Until(static () => UIManager.Instance.GetLastOpenedPopup() is null, token);
        var home = Merge(_unloaded);
        _unloaded.Clear();
        UIRewardSystem.Instance.ShowToast(home, "Troop_BroughtHome", _heldCounters);
        _heldCounters = new Lifetime();
    }

    private static List<StuffData> Merge(IEnumerable<StuffData> stuffs) =>
        MailUtil.MergeSameReward(stuffs.Where(static one => one.amount > 0));

    private static StuffData ToStuff(ECurrencyType type, long amount) => StuffData.Of(EStuffType.Currency, (int)type, amount);
}
