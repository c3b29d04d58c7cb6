using NetworkMessage;

namespace Realm;

/// <summary>Whose city a player has burnt last, and when he comes for it; and who has promised the player peace.</summary>
[Kept]
public sealed class Feud
{
    /// <summary>0 for nobody.</summary>
    public long CharacterId;
    public DateTime Due;

    /// <summary>His letter has been sent.</summary>
    public bool HasWritten;

    /// <summary>He has had a look at the player's city.</summary>
    public bool IsAnnounced;

    /// <summary>By the neighbours' character ids: until when.</summary>
    public readonly Dictionary<long, DateTime> Peace = [];
}

/// <summary>A neighbour whose city a player has burnt writes at once, and comes back the same evening: first his scout, then his soldiers.</summary>
internal sealed partial class RivalFeature
{
    // By then his city no longer smokes, and he has soldiers again.
    private static readonly TimeSpan Brooding = TimeSpan.FromMinutes(15);

    private void Remember(BattleRecord fight)
    {
        foreach (var attacker in fight.Attacker.Players)
            attacker.Part<Feud>().Peace.Remove(fight.Defender.CharacterId);
        if (fight is not { Attacker: { HasWon: true, Owner: { } player }, Defender: { Shown: CityData, Owner: null, CharacterId: var id } })
            return;
        var feud = player.Part<Feud>();
        // One at a time: who is about to come is not forgotten over the next.
        if (feud.CharacterId != 0)
            return;
        (feud.CharacterId, feud.Due, feud.IsAnnounced) = (id, Realm.Now.UtcDateTime + Brooding, false);
        feud.HasWritten = true;
        Realm.Feature<LetterFeature>().Threaten(player, id);
    }

    private bool Avenge(CityData home)
    {
        if (Realm.People.PlayerOf(home.characterId) is not { } player || player.Part<Feud>() is not { CharacterId: not 0 } feud)
            return false;
        if (Realm.Now.UtcDateTime < feud.Due)
            return false;
        var avenger = Map.Objects.OfType<CityData>().FirstOrDefault(city => city.characterId == feud.CharacterId);
        if (avenger is null || avenger.allianceId != 0 && avenger.allianceId == home.allianceId)
        {
            feud.CharacterId = 0;
            return false;
        }
        if (!IsFree(avenger) || !Season.ShareGround(avenger, home))
            return false;
        if (feud.IsAnnounced)
        {
            // As long as his city burns again he has nobody to send.
            if (!Send(avenger, home, isRaid: true))
                return false;
            feud.CharacterId = 0;
            return true;
        }
        feud.IsAnnounced = true;
        // Feuds of older worlds are without a letter until now.
        if (!feud.HasWritten)
            Realm.Feature<LetterFeature>().Threaten(player, avenger.characterId);
        return Spy(avenger, home);
    }
}
