namespace Verdanth.Entries;

/// <summary>Day and night over the land.</summary>
internal sealed class SkyFeature : GameFeature
{
    public override void EndLogin() => Daylight.Current.Greet();
}
