namespace Verdanth;

/// <summary>
/// Opens the window that tells what a new level of the temple has brought. Waits until the city's celebration is over, the city is in view,
/// and the player is not busy, such as with placing a building.
/// </summary>
public sealed class NewContentsLatentPopupData(int templeLevel) : LatentPopupOpenManager.LatentPopupData
{
    private readonly QuietMoment _moment = new(QuietMoment.ShortSeconds);

    public override bool CanOpenPopup() =>
        UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } }
        && ConstructionManager.Instance.Tiler is not ({ IsTemporaryConstructionMode: true } or { IsCelebrating: true })
        && !VillageManager.Instance.PrepareEffectRender
        && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
        && _moment.HasCome();

    public override string GetPopupId() => "UINewContentsOpenPopup";

    public override void Initialize(UIPopupBase popup)
    {
        OrvekPlayerPrefs.SetIntUnique(OrvekPlayerPrefsKey.LastTempleLevel, templeLevel);
        (popup as UINewContentsOpenPopup)?.SetNews(templeLevel);
    }
}
