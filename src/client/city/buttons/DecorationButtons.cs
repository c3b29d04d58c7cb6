using R3;
using static Verdanth.EButtonType;

namespace Verdanth;

/// <summary>The buttons of a selected decoration. From a piece of road, the player can select its whole line.</summary>
public static class DecorationButtons
{
    private static BuildingTiler? Tiler => VillageManager.Instance.Tiler;

    public static List<EButtonType> Of(Decoration decoration)
    {
        if (decoration.IsTemporaryBuilding)
            return [];
        if (Tiler?.SelectedVillageObjectGroup.Count > 0)
            return [Rotation, Storage];
        return Tiler?.RoadLineOf(decoration).Count > 1 ? [Information_Deco, GroupSelect, Storage] : [Information_Deco, Storage];
    }

    /// <summary>Does what a button is for. True when the decoration stays selected; its buttons may then have changed.</summary>
    public static bool Press(EButtonType button, Decoration decoration)
    {
        switch (button)
        {
            case GroupSelect:
                Tiler?.SelectRoadLine();
                return true;
            case Rotation:
                Tiler?.RotationSelectedVillageObjectGroup();
                return true;
            case Storage:
                List<short> cells = Tiler?.SelectedVillageObjectGroup is { Count: > 0 } group
                    ? [.. group.Select(static one => one.Index).Order()]
                    : [decoration.Index];
                Tiler?.ForgetTurn();
                TrailEffectManager.Instance.TrailOnDecoKeep(decoration.Owner);
                VillageManager.Instance.Request_DECORATION_RETURN(cells).Forget();
                break;
            case Information_Deco:
                UIManager.Instance.OpenPopupAsync<UIVillageDecoInformationPopup>(
                    "UIVillageDecoInformationPopup",
                    popup => popup.SetData(decoration.TemplateId)
                );
                break;
        }
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
        return false;
    }
}
