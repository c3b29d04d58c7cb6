using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The bubble in which somebody speaks in a fight, for as long as the words' row says.</summary>
public sealed class UIBattleTextFloating : UIFloatingTypeBase<FieldObjectBase>
{
    [Required]
    private Picture _imgCharacter = null!;

    [Required]
    private Label _txtmBattleText = null!;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override void UpdateProperty()
    {
        if (ParamList is not [DataCenter.BattleText.DataNode row, ..])
            return;
        _imgCharacter.Sprite = Assets.Get<Sprite>(row.UINode.PortraitImagePath).EndWith(Bound).Value;
        _txtmBattleText.Text = StringTable.GetBattleTextString(row.UINode.StringId) ?? "";
        SetOffsetFromTarget(MathUtil.SwizzleXY(row.OffsetNode?.Offset ?? Vector3.Zero));
        Util.DelayedCall(() => Close(), row.Duration).EndWith(Bound);
    }
}
