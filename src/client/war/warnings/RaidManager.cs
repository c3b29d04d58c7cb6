using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Remembers the player who last raided the city, and the one who last scouted it, until the player has beaten them or some time has
/// passed; and where their cities are.
/// </summary>
public sealed class RaidManager : VanillaSingleton<RaidManager>
{
    // For how long a raid is remembered.
    private static readonly TimeSpan MemoryTime = TimeSpan.FromDays(1);

    // For how long a scout is remembered. It is short, since otherwise the goal that the main screen suggests next would nearly always be
    // about scouts.
    private static readonly TimeSpan ScoutMemoryTime = TimeSpan.FromMinutes(15);

    // If the player's city has moved farther than this since the raid, in map units, the raider is forgotten: the city may be in another
    // world now.
    private const float SamePlaceDistance = 1;

    // When the player last beat the city of each other player, by that player's name. This is kept for all players, since the report of the
    // raid that was paid back may come later.
    private readonly Dictionary<string, DateTime> _paidBack = [];
    private (LocalSummaryLogSchema Fight, DateTime Ended)? _lastRaid;
    private (ReconWarningMailSchema Warning, DateTime Sent)? _lastScout;

    // The positions of other players' cities, by the players' names, as their scouts told them. A raid only corrects a position that is
    // known already. These cities may have moved since.
    private readonly Dictionary<string, Vector2> _homes = [];

    public Signal OnChanged { get; } = new();

    /// <summary>
    /// The player who last raided the city. Null when there was no raid, or it was long ago or has been paid back, and when the raider is
    /// an ally now or the city has moved.
    /// </summary>
    public LocalSummaryMemberSchema? Raider =>
        _lastRaid is var (fight, ended)
        && TimeUtil.Now - ended < MemoryTime
        && _paidBack.GetValueOrDefault(fight.opponent.name) < ended
        && !IsAlly(fight.opponent.name)
        && CameraManager.Instance.MyCityPosition is { } home
        && Vector2.Distance(home, new Vector2(fight.me.position.X, fight.me.position.Y)) < SamePlaceDistance
            ? fight.opponent
            : null;

    /// <summary>
    /// The message about the player who last scouted the city. Null when nobody did, when it was a while ago or has been paid back, and
    /// when that player is an ally now or has a city at an unknown position.
    /// </summary>
    public ReconWarningMailSchema? Scouter =>
        _lastScout is var (warning, sent)
        && TimeUtil.Now - sent < ScoutMemoryTime
        && _paidBack.GetValueOrDefault(warning.characterName) < sent
        && !IsAlly(warning.characterName)
        && FindHome(warning.characterName) is not null
            ? warning
            : null;

    private static bool IsAlly(string name) => AllianceManager.Instance.Info.MemberList.Exists(member => member.name == name);

    /// <summary>
    /// Returns the position of a player's city, from the loaded map or from what that player's scouts told; null when unknown.
    /// </summary>
    public Vector2? FindHome(string name)
    {
        var seen = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().FirstOrDefault(city => city.Nickname == name);
        return seen?.Position ?? (_homes.TryGetValue(name, out var home) ? home : null);
    }

    /// <summary>Remembers where a scout came from. Called when the scout is on its way home.</summary>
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

    /// <summary>Whether the fight is a raid: another player has beaten the soldiers in the player's city.</summary>
    public static bool IsRaidOnMe(LocalSummaryLogSchema fight) =>
        fight is { isPC: true, me: { objectType: EFieldObjectType.City, result: EBattleResult.Lose } };

    public void TakeReport(GlobalLogSchema report)
    {
        foreach (var fight in report.localSummaryLogs)
            if (IsRaidOnMe(fight) && !(_lastRaid?.Ended > report.endTime))
            {
                _lastRaid = (fight, report.endTime);
                // The raider's city may have moved since its scout was here.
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

    /// <summary>Returns the stolen resources as text; empty when nothing was stolen.</summary>
    public static string DescribeLoss(LocalSummaryLogSchema raid) =>
        string.Join(
            ", ",
            raid.me.cityLose.loseCurrencies.Select(static one =>
                StringUtil.FormatUI(
                    "CityRaided_Goods",
                    StringTable.GetCurrencyNameString(one.type.ToString()),
                    one.amount.ToCurrencyFormat(roundUp: false)
                )
            )
        );
}
