namespace Verdanth.Entries;

/// <summary>Builders and commanders walk through the player's city.</summary>
internal sealed class VillagersFeature : GameFeature
{
    // Whoever was in the city before it was built anew is gone; the manager brings them back once it is seen.
    public override void CityBuilt() => VillageNpcManager.Instance.HideAll();

    public override void ClearWorld() => VillageNpcManager.Instance.HideAll();
}
