namespace Realm;

/// <summary>The computer-played neighbour who plans revenge on a player, and the neighbours who have promised the player peace.</summary>
[Kept]
public sealed class Feud
{
    /// <summary>The computer-played neighbour whose city the player has beaten and who will attack in return; 0 for none.</summary>
    public long CharacterId;
    public DateTime Due;

    /// <summary>The computer-played neighbour whose troop was out for revenge when the world was last saved; 0 for none.</summary>
    public long AvengerId;

    /// <summary>Whether the computer-played neighbour has sent a letter that threatens revenge.</summary>
    public bool HasWritten;

    /// <summary>Whether the computer-played neighbour's scout has been sent to the player's city, which comes before the attack.</summary>
    public bool IsAnnounced;

    /// <summary>Until when each computer-played neighbour keeps peace, by character id.</summary>
    public readonly Dictionary<long, DateTime> Peace = [];
}

/// <summary>
/// Revenge: a computer-played neighbour whose city a player has beaten sends a letter at once, some time later a scout, and then an attack.
/// </summary>
internal sealed partial class RivalFeature
{
    // The time between the lost fight and the revenge. By then the computer-played neighbour's city no longer burns, and has soldiers
    // again.
    private static readonly TimeSpan RevengeDelay = TimeSpan.FromMinutes(15);

    // How long a computer-played neighbour still takes revenge after it was due, if the player was away or could not be attacked. Later
    // the player would no longer know what for.
    private static readonly TimeSpan GrudgeTime = TimeSpan.FromDays(3);

    public override void Keep(Player player)
    {
        var feud = player.Part<Feud>();
        if (feud.AvengerId != 0 && !AttackersFrom(feud.AvengerId, player).Any())
            feud.AvengerId = 0;
    }

    // Lets the neighbour whose troop was out for revenge send it again, since neighbours' troops are not saved.
    public override void Return(Player player)
    {
        var feud = player.Part<Feud>();
        if (feud.CharacterId == 0)
            feud.CharacterId = feud.AvengerId;
    }

    private void Remember(BattleRecord fight)
    {
        foreach (var attacker in fight.Attacker.Players)
            attacker.Part<Feud>().Peace.Remove(fight.Defender.CharacterId);
        if (fight is not { Attacker: { HasWon: true, Owner: { } player }, Defender: { Shown: CityData, Owner: null, CharacterId: var id } })
            return;
        var feud = player.Part<Feud>();
        // Only one computer-played neighbour at a time plans revenge.
        if (feud.CharacterId != 0)
            return;
        (feud.CharacterId, feud.Due, feud.IsAnnounced) = (id, Realm.Now.UtcDateTime + RevengeDelay, false);
        feud.HasWritten = Map.CityOf(player).templeLevel >= WarTemple;
        if (feud.HasWritten)
            Realm.Feature<LetterFeature>().Threaten(player, id);
    }

    private bool Avenge(CityData home)
    {
        if (Realm.People.PlayerOf(home.characterId) is not { } player || player.Part<Feud>() is not { CharacterId: not 0 } feud)
            return false;
        if (Realm.Now.UtcDateTime < feud.Due)
            return false;
        var avenger = Map.Objects.OfType<CityData>().FirstOrDefault(city => city.characterId == feud.CharacterId);
        if (
            avenger is null
            || avenger.allianceId != 0 && avenger.allianceId == home.allianceId
            || Realm.Now.UtcDateTime > feud.Due + GrudgeTime
        )
        {
            feud.CharacterId = 0;
            return false;
        }
        if (!IsFree(avenger) || !Season.ShareGround(avenger, home))
            return false;
        if (feud.IsAnnounced)
        {
            // Fails as long as the computer-played neighbour's city has been beaten again, and has no soldiers to send.
            if (!Send(avenger, home, isRaid: true))
                return false;
            (feud.CharacterId, feud.AvengerId) = (0, avenger.characterId);
            return true;
        }
        feud.IsAnnounced = true;
        // While the player's temple was too low for an attack, no letter was sent.
        if (!feud.HasWritten)
            Realm.Feature<LetterFeature>().Threaten(player, avenger.characterId);
        return Spy(avenger, home);
    }
}
