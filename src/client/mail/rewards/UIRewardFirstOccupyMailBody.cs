using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The reward for a first conquest, with the points that it brings in a season.</summary>
public sealed class UIRewardFirstOccupyMailBody : UIRewardMailBodyBase
{
    [Required]
    private UIBaseItemList _svsPointItemList = null!;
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
        _svsPointItemList.Fill<SVSPointInfo, UIStuffIcon>(
            points,
            static (point, icon) => icon.SetDataBySVSPoint(point.PointType, point.Amount).Apply()
        );
    }
}
