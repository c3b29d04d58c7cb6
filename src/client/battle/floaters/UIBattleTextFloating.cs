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

    // One of them shows whose words they are.
    [Required]
    private Picture _arrowDown = null!,
        _arrowUp = null!;

    // In units of the canvas: from a giant down to his words. He fills the screen above, and nothing hides his head.
    private const float BelowGiant = 296;

    /// <summary>Around face and words.</summary>
    [Required]
    private SceneObject _bubble = null!;

    private bool IsBelow => Floatable is Troop giant && giant.GetAppearanceType() == EAppearanceType.SingleMonster;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var bubble = _bubble.MakeRect();
        bubble.LayoutNow();
        // Clear of a stage's list of enemies. The arrow stays at who speaks.
        var least = AdventureFieldStateMachine.Current is null
            ? float.NegativeInfinity
            : UIAdventureInStageScene.BesidePanels + bubble.Size.X / 2;
        bubble.Offset = bubble.Offset with { X = MathF.Max(0, least - point.X / unit) };
        return IsBelow ? point - new Vector2(0, BelowGiant * unit) : point;
    }

    protected override void UpdateProperty()
    {
        (_arrowDown.Owner.Active, _arrowUp.Owner.Active) = (!IsBelow, IsBelow);
        if (ParamList is not [DataCenter.BattleText.DataNode row, ..])
            return;
        _imgCharacter.Sprite = Assets.Get<Sprite>(row.UINode.PortraitImagePath).EndWith(Bound).Value;
        _txtmBattleText.Text = StringTable.GetBattleTextString(row.UINode.StringId) ?? "";
        SetOffsetFromTarget(MathUtil.SwizzleXY(row.OffsetNode?.Offset ?? Vector3.Zero));
        Util.DelayedCall(() => Close(), row.Duration).EndWith(Bound);
    }
}
