namespace Verdanth;

/// <summary>
/// The portrait of any troop, scout or carriage, with its state, health and rage, in a frame that tells its relationship to the player. It
/// shows the changes of the troop until it gets another one or is released. Only `UITroopIcon`, for the player's own troops, adds the
/// number of soldiers.
/// </summary>
public class UITroopIconSimple : UIWidget
{
    [Required]
    private Picture _imgPortrait;

    [Required]
    private Picture _imgFrame;

    [Required]
    private Picture _imgStateIcon;

    [Required]
    private SceneObject _goHpGauge;

    [Required]
    private Picture _imgHpRatio;

    [Required]
    private SceneObject _goRageGauge;

    [Required]
    private Picture _imgRageGauge;

    // Plays when the commander uses a skill.
    private TweenPlayer? _skillEffect;
    private bool _showsStateIcon;

    public FieldObjectTroop? FieldObjectTroop { get; private set; }

    /// <summary>Ends when the icon gets another troop or none.</summary>
    protected Lifetime Bound { get; } = new();

    /// <summary>Shows a troop. Scouts and carriages have no gauges, whatever the parameters say.</summary>
    public void SetData(FieldObjectTroop? troop, bool bShowStateIcon, bool bShowRageGuage, bool bShowHpGauge)
    {
        if (troop != FieldObjectTroop)
            Bind(troop);
        var canFight = troop?.FieldObjectType is not (EFieldObjectType.Scout or EFieldObjectType.AssistCarriage);
        _showsStateIcon = bShowStateIcon;
        _goRageGauge.Active = bShowRageGuage && canFight;
        _goHpGauge.Active = bShowHpGauge && canFight;
        Redraw();
    }

    public void OnSkillEffect() => _skillEffect?.Play().Forget();

    /// <summary>Stops listening to the troop. Its record may soon be used again for another troop.</summary>
    public void Unbind() => Bind(null);

    /// <summary>Shows the troop as fallen in an adventure, and stops listening to it.</summary>
    public virtual void ShowFallen()
    {
        Unbind();
        _imgPortrait.Grey = _imgFrame.Grey = true;
        _imgStateIcon.Owner.Active = false;
        _imgHpRatio.ShowHealth(0);
        _imgRageGauge.Amount = 0;
    }

    protected virtual void Bind(FieldObjectTroop? troop)
    {
        Bound.Clear();
        _skillEffect?.Rewind();
        FieldObjectTroop = troop;
        if (troop is null)
            return;
        _imgPortrait.Sprite = TroopFaces.Of(troop);
        troop.OnTroopStateChanged.Listen(Bound, _ => Redraw());
        troop.OnStateIconChanged.Listen(Bound, Redraw);
        troop.OnRelationShipChanged.Listen(Bound, _ => Redraw());
        troop.OnMoveTargetChanged.Listen(Bound, _ => Redraw());
        troop.OnBattleTargetChanged.Listen(Bound, _ => Redraw());
        troop.OnTroopDefeat.Listen(Bound, Redraw);
        troop.OnRagePointChanged.Subscribe(Bound, _ => _imgRageGauge.Amount = Math.Clamp(troop.GetRagePointRatio(), 0, 1));
        troop.OnStartSkill.Listen(
            Bound,
            skill =>
            {
                if (skill.commanderId == troop.PrimaryCommanderId)
                    OnSkillEffect();
            }
        );
    }

    protected virtual void Redraw()
    {
        if (FieldObjectTroop is not { } troop)
            return;
        var isBeaten = troop.IsDefeated || troop.CurrentTroopState == TroopState.Defeating;
        var isOut = isBeaten && troop.FieldObjectDataType == EFieldObjectDataType.InstanceDungeon;
        _imgPortrait.Grey = _imgFrame.Grey = isBeaten;
        _imgFrame.Sprite = FindFrame(troop);
        _imgStateIcon.Sprite = troop.GetStateIcon();
        _imgStateIcon.Owner.Active = _showsStateIcon && _imgStateIcon.Sprite is not null;
        _imgHpRatio.ShowHealth(isOut ? 0 : troop.GetHpRatio());
    }

    // Returns the frame in the colour that the troop's figures wear.
    private static Sprite? FindFrame(FieldObjectTroop troop) =>
        FieldObjectManager.Instance.GetFieldObject(troop.ObjectId) is Troop { WearsFoesColor: true }
            ? UIFloatingResource.Instance.StrangersFoeFrame
            : UIFloatingResource.Instance.GetTroopPortraitFrameSprite(RelationshipHelper.GetShownRelationship(troop));

    protected override void HandleRelease()
    {
        base.HandleRelease();
        Unbind();
    }

    protected override void OnDestroyed()
    {
        Bound.Dispose();
        base.OnDestroyed();
    }
}
