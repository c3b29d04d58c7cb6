using DataCenter;

namespace Verdanth;

/// <summary>
/// What the player's troops have won in fights. The server counts it only when the troops have brought it home: until then only the battle
/// reports tell of it.
/// </summary>
public sealed class SpoilsManager : VanillaSingleton<SpoilsManager>
{
    // Spoils of fights that ended longer ago are no news: every login brings all reports again.
    private static readonly TimeSpan MaxReportAge = TimeSpan.FromMinutes(1);

    private readonly Dictionary<int, (double Time, List<StuffData> Spoils)> _lastWins = [];

    // What monsters have given to each main commander's troops, by the fight's beginning. What soldiers have plundered is in the troop's own
    // record instead.
    private readonly Dictionary<int, Dictionary<DateTime, List<StuffData>>> _rewards = [];

    // What troops have brought home, but is not shown yet.
    private readonly List<StuffData> _unloaded = [];
    private Lifetime _heldCounters = new();

    /// <summary>Raised after a victory that brought something, with the id of the troop's main commander.</summary>
    public Signal<int> OnWon { get; } = new();

    /// <summary>Returns what the commander's last fight brought in; empty when that ended more than a few seconds ago.</summary>
    public IReadOnlyList<StuffData> JustWon(int commanderId)
    {
        const double Seconds = 5;
        var (time, spoils) = _lastWins.GetValueOrDefault(commanderId);
        return spoils is not null && GameClock.RealTime - time < Seconds ? spoils : [];
    }

    public void TakeReport(int commanderId, GlobalLogSchema report)
    {
        if (commanderId == 0)
            return;
        KeepRewards(commanderId, report);
        if (report.result != EBattleResult.Win || TimeUtil.Now - report.endTime > MaxReportAge)
            return;
        var mine = report.localSummaryLogs.ConvertAll(static log => log.me);
        var rewards = mine.SelectMany(static side => side.npcReward.stuffs).ToList();
        // Several troops of a rally plunder a city together: only what the player's own troop carries counts.
        var plunder = mine.SelectMany(static side => side.cityLoot.lootData)
            .Where(static troop => MyCharacterContextManager.Instance.IsMyCharacter(troop.name))
            .SelectMany(static troop => troop.currencies);
        var spoils = Merge([.. rewards, .. plunder.Select(static one => StuffData.Of(one.type, one.amount))]);
        if (spoils.Count == 0)
            return;
        _lastWins[commanderId] = (GameClock.RealTime, spoils);
        OnWon.Raise(commanderId);
    }

    // Only a beaten monster gives experience, and each one is counted in the troop's `NpcKillCount`.
    private void KeepRewards(int commanderId, GlobalLogSchema report)
    {
        foreach (var fight in report.localSummaryLogs.Where(static fight => fight.me.npcReward.exp > 0))
        {
            _rewards.TryAdd(commanderId, []);
            _rewards[commanderId][fight.startTime] = fight.me.npcReward.stuffs;
        }
    }

    // Returns what the troop has won on this march: the rewards of the newest fights, as many as it has beaten monsters. Older ones have
    // been brought home before.
    private IEnumerable<StuffData> TakeRewards(FieldObjectUserTroop troop)
    {
        _rewards.Remove(troop.PrimaryCommanderId, out var rewards);
        return (rewards ?? [])
            .OrderByDescending(static fight => fight.Key)
            .Take(troop.NpcKillCount)
            .SelectMany(static fight => fight.Value);
    }

    /// <summary>
    /// Shows, after `seconds`, what the troop has brought home. Icons then fly to the counters on the main screen, so this waits until no
    /// window covers them. Nothing is shown during an adventure.
    /// </summary>
    public void UnloadAtHome(FieldObjectUserTroop troop, float seconds)
    {
        var won = TakeRewards(troop);
        if (!FieldGame.Current.CanSpawn(troop.FieldObjectDataType))
            return;
        var home = Merge([.. won, .. troop.LoadedResources.Select(static one => StuffData.Of(one.currencyType, one.amount))]);
        if (home.Count == 0)
            return;
        // The player has the goods already. The counters on the main screen wait until the goods' icons have flown there.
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
}
