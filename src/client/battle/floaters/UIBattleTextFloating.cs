using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A speech bubble over somebody in a fight. It closes after the time that the table sets for its text.</summary>
public sealed class UIBattleTextFloating : UIFloatingTypeBase<FieldObjectBase>
{
    [Required]
    private Picture _imgCharacter;

    [Required]
    private Label _txtmBattleText;

    // Only one of the two arrows shows. It points from the bubble to the speaker.
    [Required]
    private Picture _arrowDown,
        _arrowUp;

    // How much lower a giant's bubble is than that of other speakers, in canvas units. A giant fills the screen, so there is no room above
    // him, and the bubble must not hide his head.
    private const float DistanceBelowGiant = 296;

    // The bubble itself, around the speaker's face and words.
    [Required]
    private SceneObject _bubble;

    private bool IsBelow => Floatable is Troop giant && giant.GetAppearanceType() == EAppearanceType.SingleMonster;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var bubble = _bubble.MakeRect();
        bubble.LayoutNow();
        // On a stage of an adventure, the list of enemies is at the left. The bubble stays to the right of it, and its arrow stays at the
        // speaker.
        var least = AdventureFieldStateMachine.Current is null
            ? float.NegativeInfinity
            : UIAdventureInStageScene.BesidePanels + bubble.Size.X / 2;
        bubble.Offset = bubble.Offset with { X = MathF.Max(0, least - point.X / unit) };
        return IsBelow ? point - new Vector2(0, DistanceBelowGiant * unit) : point;
    }

    protected override void UpdateProperty()
    {
        (_arrowDown.Owner.Active, _arrowUp.Owner.Active) = (!IsBelow, IsBelow);
        if (ParamList is not [DataCenter.BattleText.DataNode row, ..])
            return;
        _imgCharacter.Sprite = Assets.Get<Sprite>(row.UINode.PortraitImagePath).EndWith(Bound).Value;
        _txtmBattleText.Text = StringTable.GetBattleTextString(row.UINode.StringId);
        SetOffsetFromTarget(MathUtil.SwizzleXY(row.OffsetNode?.Offset ?? Vector3.Zero));
        Util.DelayedCall(() => Close(), row.Duration).EndWith(Bound);
    }
}
