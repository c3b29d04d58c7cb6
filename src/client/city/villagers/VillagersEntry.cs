namespace Verdanth.Entries;

/// <summary>Builders and commanders walk through the player's city.</summary>
internal sealed class VillagersEntry : GameFeature
{
    // Removes the people from before the login. The manager brings them back once the camera shows the city.
    public override void CityBuilt() => VillageNpcManager.Instance.HideAll();

    public override void ClearWorld() => VillageNpcManager.Instance.HideAll();
}
