namespace Verdanth.Entries;

/// <summary>Sets up the city's to-do list.</summary>
internal sealed class CityActionFeature : GameFeature
{
    public override void CityBuilt() => CityActionManager.Instance.OnInitializedVilliage();
}
