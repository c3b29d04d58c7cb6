namespace Verdanth.Entries;

/// <summary>Passes on the server's messages about the map at the farthest zoom: about its markers and the land of all alliances.</summary>
internal sealed class PlanEntry : GameFeature
{
    protected override void Bind()
    {
        On<SC_FILTER_VIEW_REQUEST>(message => FilterViewManager.Instance.OnSC_FILTER_VIEW_REQUEST(message));
        On<SC_TERRITORY_FILTER_VIEW_REQUEST>(message => FilterViewTerrainManager.Instance.OnSC_TERRITORY_FILTER_VIEW_REQUEST(message));
    }

    public override void Entered()
    {
        FilterViewManager.Instance.EnterWorld();
        FilterViewTerrainManager.Instance.EnterWorld();
    }

    public override void Arrived() => UISceneManager.Instance.CurrentUIScene.OrNull()?.FindBelow<UIMinimap>()?.Expect();

    public override void Visiting() => Entered();

    public override void ClearWorld()
    {
        FilterViewManager.Instance.ClearAll();
        FilterViewTerrainManager.Instance.ClearAll();
    }
}
