namespace Verdanth.Entries;

/// <summary>Tells `Daylight` of each login, so that a new player's first minutes in the game are without night.</summary>
internal sealed class SkyEntry : GameFeature
{
    public override void EndLogin() => Daylight.Current.Greet();
}
