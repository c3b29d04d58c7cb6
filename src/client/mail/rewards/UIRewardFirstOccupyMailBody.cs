using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of the mail with the reward for a first conquest, and with the points that the conquest gives in the war of the kingdoms.
/// </summary>
public sealed class UIRewardFirstOccupyMailBody : UIRewardMailBodyBase
{
    [Required]
    private UIBaseItemList _svsPointItemList;
    private Label? _svsPointHelpText;
    private SceneObject? _svsPointSection;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<List<SVSPointInfo>>(EMailCommonPropertyID.SVSPointRewards, [], SetSVSPointReward);
        _svsPointHelpText.SetTextSafe(MailTexts.Body("FirstOccupationSvSPointReward"));
    }

    private void SetSVSPointReward(List<SVSPointInfo> points)
    {
        _svsPointSection.SetActiveSafe(points.Count > 0);
        _svsPointItemList.MakeAnew<SVSPointInfo, UIStuffIcon>(
            points,
            static (point, icon) => icon.SetDataBySVSPoint(point.PointType, point.Amount).Apply()
        );
    }
}
