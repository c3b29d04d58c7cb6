using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A crack, pass or sanctuary that scouts have discovered. Its button moves the camera there and clears the fog around it.
/// </summary>
public sealed class UIDiscoverOccupiedBuildingItemBase : UIStackableMailItemBase
{
    [Required]
    private UIORVEKButton FindButton;
    private UIFieldObjectThumbnail? Building;

    /// <summary>True when a corner of the area that can be seen from the place is still in fog.</summary>
    public static bool HasFogAround(FindOccupiedSchema found)
    {
        var subType = FieldObjectExtensions.GetSubTypeString(found.type, found.templateId);
        var sights = DataContext.Tables.FieldObjectVision.GetDataNode(found.type)?.SubTypeInfoList ?? [];
        if (Array.Find(sights, one => string.IsNullOrEmpty(one.SubType) || one.SubType == subType) is not { } sight)
            return false;
        Vector2[] corners = [new(-1, -1), new(-1, 1), new(1, -1), new(1, 1)];
        return corners
            .Select(corner => FogData.IndexAt((Vector2)found.position + corner * sight.VisionRange))
            .Any(static cell => FogData.IsValidFogIndex(cell) && FogManager.Instance.FogData.GetVision(cell) != EVisionType.Permanent);
    }

    protected override void SetupProperties()
    {
        base.SetupProperties();
        // A damaged mail names no place to go to.
        FindButton.SetActiveSafe(false);
        Bind<FindOccupiedSchema>(EMailCommonPropertyID.SummaryData, SetDiscovery);
    }

    private void SetDiscovery(FindOccupiedSchema found)
    {
        var name = OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(found.type, found.templateId);
        ListTitle.SetTextSafe(name);
        ListDescription.SetTextSafe(MailTexts.Body($"Discovery{found.type}_Desc", found.position.ToCoordinateString(), name));
        Building?.SetData(found.type, found.templateId);
        FindButton.SetActiveSafe(HasFogAround(found));
        // Runs with the lifetime of the mail manager, not of this item, since moving the camera closes the mailbox.
        FindButton.OnClick.Listen(Bindings, () => MailManager.Instance.Disposables.Run(token => ClearFog(found, token)));
    }

    private static async Task ClearFog(FindOccupiedSchema found, CancellationToken token)
    {
        var place = CameraSettingResource.CameraActionAdditionalParam.Create((Vector2)found.position);
        var hasOpened = false;
        using var opening = FogManager.Instance.OnFogBlendEnded.Listen(() => hasOpened = true);
        using (UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, nameof(ClearFog)))
        {
            UIManager.Instance.CloseAll();
            await UISceneManager.Instance.ShowLand().WaitAsync(token);
            await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.FogClearInMail, place).WaitAsync(token);
            var reply = await NetworkManager.Instance.Send<SC_FIND_OBJECT_CLEAR_FOG>(
                new CS_FIND_OBJECT_CLEAR_FOG
                {
                    objectType = found.type,
                    templateId = found.templateId,
                    position = found.position,
                }
            );
            if (reply?.result != EResultCS.Success)
                return;
        }
        await Wait.Until(() => hasOpened, token);
        UIToastManager.Instance.ShowToastFormat(
            "DiscoveryFogRemoveNotice",
            OccupiedBuildingExtentions.GetOccupiedBuildingName(found.type, found.templateId)
        );
        await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.FogClearEndInMail, place);
    }
}
