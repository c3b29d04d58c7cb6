namespace Verdanth.Entries;

/// <summary>The list of what there is to do in the city.</summary>
internal sealed class CityActionFeature : GameFeature
{
    public override void CityBuilt() => CityActionManager.Instance.OnInitializedVilliage();
}
