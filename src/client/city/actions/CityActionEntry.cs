namespace Verdanth.Entries;

/// <summary>Sets up the city's to-do list.</summary>
internal sealed class CityActionEntry : GameFeature
{
    public override void CityBuilt() => CityActionManager.Instance.OnInitializedVilliage();
}
