using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How many of the temple's levels lead to the next age, and what it looks like when it is one level away.</summary>
public sealed class UINextAge : UIWidget
{
    [Required]
    private List<Picture> _progressDecoLayout = null!;

    [Required]
    private AssetRef<Sprite> _decoOn,
        _decoOff;
    private Label? _unlockNextAgeText;
    private Picture? _imgUnlockNextAge;

    /// <summary>Only the temple leads to ages, and the last age leads nowhere.</summary>
    public void SetData(Building building)
    {
        var ages = DataContext.Tables.BuildingTemple.DataList.Where(static row => row.Age is not null).ToArray();
        var next = building.IsMainBuiling ? Array.Find(ages, row => row.Level > building.Level) : null;
        Owner.Active = next is not null;
        if (next is null)
            return;
        var start = ages.Where(row => row.Level <= building.Level).Select(static row => row.Level).DefaultIfEmpty(1).Max();
        for (var i = 0; i < _progressDecoLayout.Count; i++)
        {
            var deco = _progressDecoLayout[i];
            deco.Owner.Active = !building.IsAgePromotable && start + i < next.Level;
            deco.Sprite = Assets.Get<Sprite>((start + i <= building.Level ? _decoOn : _decoOff).Address).EndWith(Use).Value;
        }
        var name = StringTable.GetAgeNameString(next.Age.ToString()!);
        _unlockNextAgeText.SetTextSafe(
            building.IsAgePromotable ? StringUtil.FormatUI("BuildingInfo_AgeUP", name) : StringUtil.FormatUI("NextAgeAt", name, next.Level)
        );
        _imgUnlockNextAge.SetActiveSafe(building.IsAgePromotable);
        if (building.IsAgePromotable)
            _imgUnlockNextAge.SetSpriteSafe(
                Assets.Get<Sprite>(UIBuildingThumbnail.PathOf(building.BasicDataNode, next.Level, next.Age!.Value)).EndWith(Use).Value
            );
    }
}
