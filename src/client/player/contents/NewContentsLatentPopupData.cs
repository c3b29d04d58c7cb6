using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The window that tells what a new level of the temple has brought. It waits until the temple's own celebration is over, the city is in view
/// (on the map a victory may be told) and the player has nothing in hand, such as a building that the story's guide has just chosen for him.
/// </summary>
public sealed class NewContentsLatentPopupData(int templeLevel) : LatentPopupOpenManager.LatentPopupData
{
    private readonly QuietMoment _moment = new(QuietMoment.ShortSeconds);

    public override bool CanOpenPopup() =>
        UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } }
        && ConstructionManager.Instance.Tiler is not { IsTemporaryConstructionMode: true }
        && !AttendanceManager.Instance.IsCityCelebrating
        && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
        && _moment.HasCome();

    public override string GetPopupId() => "UINewContentsOpenPopup";

    public override void Initialize(UIPopupBase popup) => (popup as UINewContentsOpenPopup)?.SetNews(templeLevel);
}
