using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Who has raided the player's city last, or had it scouted, as the reports tell it, until the player has paid it back; and where they live.
/// </summary>
public sealed class RaidManager : VanillaSingleton<RaidManager>
{
    // A scout is soon forgotten, or the next aim would be about nothing else.
    private static readonly TimeSpan MemoryTime = TimeSpan.FromDays(1);
    private static readonly TimeSpan ScoutMemoryTime = TimeSpan.FromMinutes(15);

    // A city that has moved since, to the war or home again, is out of the raider's reach.
    private const float SamePlace = 1;

    // Reports come in any order. By the name of the ruler: when the player has last beaten that city.
    private readonly Dictionary<string, DateTime> _paidBack = [];
    private (LocalSummaryLogSchema Fight, DateTime Ended)? _lastRaid;
    private (ReconWarningMailSchema Warning, DateTime Sent)? _lastScout;

    // Where their scouts came from, by the rulers' names. They may have moved since.
    private readonly Dictionary<string, Vector2> _homes = [];

    public Signal OnChanged { get; } = new();

    /// <summary>Null when nobody has, or that is long ago, paid back or far away, or he is an ally by now.</summary>
    public LocalSummaryMemberSchema? Raider =>
        _lastRaid is var (fight, ended)
        && TimeUtil.Now - ended < MemoryTime
        && _paidBack.GetValueOrDefault(fight.opponent.name) < ended
        && !IsAlly(fight.opponent.name)
        && CameraManager.Instance.MyCityPosition is { } home
        && Vector2.Distance(home, new Vector2(fight.me.position.X, fight.me.position.Y)) < SamePlace
            ? fight.opponent
            : null;

    /// <summary>Null when nobody has sent a scout, or that is a while ago or paid back, or he is an ally by now.</summary>
    public ReconWarningMailSchema? Scouter =>
        _lastScout is var (warning, sent)
        && TimeUtil.Now - sent < ScoutMemoryTime
        && _paidBack.GetValueOrDefault(warning.characterName) < sent
        && !IsAlly(warning.characterName)
        && FindHome(warning.characterName) is not null
            ? warning
            : null;

    private static bool IsAlly(string name) => AllianceManager.Instance.Info.MemberList.Exists(member => member.name == name);

    /// <summary>Where a ruler's city stands, as far as the map or the way of a scout tells it; else null.</summary>
    public Vector2? FindHome(string name)
    {
        var seen = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().FirstOrDefault(city => city.Nickname == name);
        return seen?.Position ?? (_homes.TryGetValue(name, out var home) ? home : null);
    }

    /// <summary>A scout has looked and is on the way home.</summary>
    public void TakeScout(EarlyWarningData scout)
    {
        if (scout.From is not { } home)
            return;
        _homes[scout.ActionOwnerData.Name] = home;
        OnChanged.Raise();
    }

    public void TakeWarning(ReconWarningMailSchema warning, DateTime sent)
    {
        if (warning.objectType == EFieldObjectType.City && !(_lastScout?.Sent > sent))
            _lastScout = (warning, sent);
        OnChanged.Raise();
    }

    /// <summary>Somebody has beaten the garrison of the player's city.</summary>
    public static bool IsRaidOnMe(LocalSummaryLogSchema fight) =>
        fight is { isPC: true, me: { objectType: EFieldObjectType.City, result: EBattleResult.Lose } };

    public void TakeReport(GlobalLogSchema report)
    {
        foreach (var fight in report.localSummaryLogs)
            if (IsRaidOnMe(fight) && !(_lastRaid?.Ended > report.endTime))
            {
                _lastRaid = (fight, report.endTime);
                // He may have moved since his scout was here.
                if (_homes.ContainsKey(fight.opponent.name))
                    _homes[fight.opponent.name] = fight.opponent.position;
            }
            else if (
                fight is { opponent.objectType: EFieldObjectType.City, me.result: EBattleResult.Win }
                && _paidBack.GetValueOrDefault(fight.opponent.name) < report.endTime
            )
                _paidBack[fight.opponent.name] = report.endTime;
        OnChanged.Raise();
    }

    /// <summary>What was taken, in words; empty when the storehouse held.</summary>
    public static string DescribeLoss(LocalSummaryLogSchema raid) =>
        string.Join(
            ", ",
            raid.me.cityLose.loseCurrencies.Select(static one =>
                $"{one.amount.ToCurrencyFormat(roundUp: false)} {StringTable.GetCurrencyNameString(one.type.ToString())}"
            )
        );
}
