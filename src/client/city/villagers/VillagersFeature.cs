namespace Verdanth.Entries;

/// <summary>Builders and commanders walk through the player's city.</summary>
internal sealed class VillagersFeature : GameFeature
{
    // Removes the people of the old city. The manager brings them back once the new city is in view.
    public override void CityBuilt() => VillageNpcManager.Instance.HideAll();

    public override void ClearWorld() => VillageNpcManager.Instance.HideAll();
}
