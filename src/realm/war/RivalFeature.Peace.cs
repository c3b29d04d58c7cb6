namespace Realm;

/// <summary>A neighbour keeps the peace that he has promised in a letter or a personal chat, for a day or until the player attacks him.</summary>
internal sealed partial class RivalFeature
{
    private static readonly TimeSpan PeaceTime = TimeSpan.FromDays(1);

    /// <summary>True for a neighbour who has promised this player peace. Nobody is at peace with a neighbour's city.</summary>
    public bool HasPeace(Player? player, long neighbourId) =>
        player is not null && player.Part<Feud>().Peace.GetValueOrDefault(neighbourId) > Realm.Now.UtcDateTime;

    /// <summary>The neighbour forgets his revenge and calls back who is on the way.</summary>
    public void MakePeace(Player player, long neighbourId)
    {
        var feud = player.Part<Feud>();
        feud.Peace[neighbourId] = Realm.Now.UtcDateTime + PeaceTime;
        if (feud.CharacterId == neighbourId)
            feud.CharacterId = 0;
        foreach (var march in Map.Marches.All.Where(IsAgainstPlayer).ToList())
            Map.Marches.GoHome(march);

        bool IsAgainstPlayer(March march) =>
            march is { Rally: null, Errand: { IsFriendly: false } errand }
            && march.Home.characterId == neighbourId
            && Map.Find(errand.TargetId) is { } target
            && Map.Marches.NameHolder(target) == player.Name;
    }
}
