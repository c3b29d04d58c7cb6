using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The portrait of a troop that is selected or fights, or of a scout that explores, with its gauges, name and number of soldiers. The
/// portrait is above its troop; in a fight on the map it moves to where it hides few figures (see the other half of this class). In an
/// adventure's fight the enemies' portraits are behind the enemies, and of the player's troops only a selected one has a portrait. A
/// "plate" is a portrait in an adventure.
/// </summary>
public sealed partial class UITroopDetailInfoFloating : UITroopFloatingBase, IBattlePortrait
{
    private const float BadgeSeconds = 2;
    private const float FadeSeconds = 0.5f;

    // The scale of a portrait that is shown because its troop fights. That of a selected troop has full size.
    private const float FightingScale = 0.79f;

    // How far above the portrait's middle the words about a skill appear: above its name, in canvas units.
    private const float WordsHeight = 69;

    // How far above the portrait's middle the words about a skill appear when the mark of the stage's boss is in between, in canvas units.
    private const float WordsHeightWithMark = 105;

    // The least distance to the main screen's buttons, in canvas units.
    private const float ButtonMargin = 4;

    // How far an enemy's portrait is moved before a stage starts, in canvas units: to the right, and down from above the enemy to the
    // enemy's own height.
    private static readonly Vector2 PreparationOffset = new(150, -104);

    // From the middle of a portrait in an adventure to the rearmost figure of its troop, in canvas units.
    private const float PlateDistance = 62;

    // The height of a portrait in an adventure, with some room around it, in canvas units. Up to five troops of each side fight in one
    // place, and their portraits must not overlap.
    private const float PlateHeight = 105;

    // The least distance from the middle of a portrait in an adventure to the screen's edges, in canvas units. The lists of both sides, the
    // clock and the bar of the boss are at these edges.
    private static readonly Vector2 ScreenMargin = new(312, 150);
    private static readonly Comparison<UITroopDetailInfoFloating> HighestFirst = static (one, other) =>
        other._wantedPlace.Y.CompareTo(one._wantedPlace.Y);

    /// <summary>All portraits that have a troop at present. Some may be hidden.</summary>
    private sealed class Plates : RuntimePart
    {
        public readonly List<UITroopDetailInfoFloating> Shown = [];
    }

    // Where a portrait in an adventure would be if there were no others, in canvas units of the screen.
    private Vector2 _wantedPlace;

    // Ends when the second commander's badge disappears.
    private readonly Lifetime _badge = new();

    [Required]
    private UITroopIconSimple _troopIcon;

    [Required]
    private AlphaGroup _fade;

    [Required]
    public SceneObject WordsPlace { get; private set; }

    // One of these two is shown: the right one, beside the portrait, while the troop is selected; else the other, with the name above the
    // portrait and the number of soldiers below it.
    [Required]
    private SceneObject _goRightSelectedPanel,
        _goBottomUnselectedPanel;

    [Required]
    private Label _txtCharacterName,
        _txtBottomCharacterName;

    // A label in each of the two panels, with the number of soldiers, or the name of a scout or carriage.
    [Required]
    private List<Label> _txtSoldierAmounts = [];

    [Required]
    private Picture _imgFollowLine;

    // The mark above the portrait of a stage's boss.
    [Required]
    private SceneObject _goStageMark;

    [Required]
    private Picture _stageMark;

    [Required]
    private SceneObject _goSubCommander;

    [Required]
    private Picture _imgSubCommanderIcon,
        _imgSubCommanderBackground;

    [Required]
    private TweenPlayer _subCommanderComes;

    // Shown while a scout explores or waits for orders.
    [Required]
    private UITimerSlider _scoutProgressSlider;

    // Whether the player has selected the troop. The player's own troops are "grabbed" instead of selected.
    private bool IsEmphasised => Data is FieldObjectUserTroop troop && troop.IsMine() ? IsGrabbed : IsSelected;

    // The boss of a kingdom has a portrait only when selected, since its bar is at the screen's top. In an adventure's fight the list
    // beside the field shows the player's troops.
    protected override bool CheckActive() =>
        BattleManager.IsNearEnough
        && (Data is not FieldObjectRaidBoss || IsEmphasised)
        && (
            !IsInAdventure
            || IsAdventureIn(EAdventureFieldState.Prepare)
            || IsAdventureIn(EAdventureFieldState.Ingame) && (IsOfEnemy || IsEmphasised)
        );

    // Fades the portrait in and places it. While it would overlap the main screen's buttons or its own troop's victory sign, it is hidden.
    protected override void OnLateFrame()
    {
        // While the portrait fades out, its troop is already forgotten.
        if (IsClosingOrClosed)
            return;
        base.OnLateFrame();
        _opacity = MathF.Min(1, _opacity + (float)GameClock.Delta / FadeSeconds);
        PlaceCard();
        var name = IsEmphasised ? _txtCharacterName : _txtBottomCharacterName;
        _isCovered = !IsInAdventure && (IsBelowButtons(_troopIcon.Owner) || IsBelowButtons(name.Owner) || IsBelowVictory);
        if (_isCovered)
            _opacity = 0;
        _fade.Alpha = IsBeaten ? MathF.Max(0, _fade.Alpha - (float)GameClock.Delta / FadeSeconds) : MathF.Max(0, _opacity);
    }

    // Fades the portrait out after a fight on the map. That of a selected troop closes at once, as it loses its panel with the selection.
    protected override Task PlayCloseAnim(Action? callback) => _cardOffset is null ? Task.CompletedTask : base.PlayCloseAnim(callback);

    // Whether the troop is beaten. In an adventure that is so once its last soldier is lost: the server's data keeps the troop until the
    // result.
    private bool IsBeaten => IsInAdventure && Data is { IsInBattle: true, CurSoldierAmount: <= 0 } or { IsDefeated: true };

    private bool IsBelowVictory =>
        UIFloatingManager.Instance.GetFloating(Floatable!, EFloatingId.FieldObjectBattleResultVictory) is { IsActive: true };

    private static bool IsBelowButtons(SceneObject part)
    {
        var unit = UIManager.Instance.RootCanvas.Scale;
        return HudRim.Covers(part.MakeRect().OnScreen.Grown(ButtonMargin * unit), unit);
    }

    protected override int Side => IsInAdventure ? 0 : 1;

    protected override bool StepsAside => IsInAdventure;

    // Before a stage starts, places the enemy's portrait to the right of the enemy, where the field is free. Other enemies may be above and
    // below.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (IsInAdventure && IsAdventureIn(EAdventureFieldState.Prepare) && Data is FieldObjectNpcTroop)
            return point + PreparationOffset * unit;
        return base.Settle(point, unit);
    }

    // Returns the x on the screen just behind the troop's rearmost figure, in pixels.
    private float FindRear(in Area cover, float unit)
    {
        var looksRight = MathF.Sin(float.DegreesToRadians(Floatable!.GetDirectionDegree())) > 0;
        return looksRight ? cover.Min.X - PlateDistance * unit : cover.Max.X + PlateDistance * unit;
    }

    // In an adventure's fight, places the portrait at the rear of its troop, and the portraits of one side below each other.
    protected override Vector2 MakeRoom(Vector2 wanted)
    {
        if (!IsAdventureIn(EAdventureFieldState.Ingame) || Followed is not { } troop)
            return wanted;
        // The rear is measured from the figures as they are drawn, since the server's position of the troop can differ.
        var screen = UIManager.Instance.ScreenSize;
        if (wanted.X != 0 && Lens.Main is { } lens && Floatable!.FindCover(lens) is { } cover)
        {
            var unit = Screen.Size.X / screen.X;
            wanted = new Vector2((FindRear(cover, unit) - lens.ToScreen(troop.Position).X) / unit, 0);
        }
        var stand = UIManager.Instance.GameWorldPositionToScreenPoint(troop.Position);
        _wantedPlace = stand + wanted;
        // A troop outside the screen has a pointer at the screen's edge instead.
        var isInView = new Area(0, 0, screen.X, screen.Y).Contains(stand);
        if (!isInView)
            return wanted;
        var place = IsBeaten ? _wantedPlace : _wantedPlace with { Y = FindRow(screen.Y) };
        return Vector2.Clamp(place, ScreenMargin, Vector2.Max(ScreenMargin, screen - ScreenMargin)) - stand;
    }

    // Returns the y of this plate when the plates of its side are spread out so that none overlap. Each plate computes the same rows.
    private float FindRow(float height)
    {
        var shown = Runtime.Part<Plates>().Shown;
        shown.Sort(HighestFirst);
        var (lowest, pushed, mine, above, count) = (float.MaxValue, 0f, 0f, 0, 0);
        foreach (var plate in shown)
        {
            if (plate.IsBeaten || !plate.Owner.ActiveInTree || plate.IsOfEnemy != IsOfEnemy)
                continue;
            lowest = MathF.Min(plate._wantedPlace.Y, lowest - PlateHeight);
            pushed += plate._wantedPlace.Y - lowest;
            if (plate == this)
                (mine, above) = (lowest, count);
            count++;
        }
        // Enough room is left above and below this plate for the others of its side.
        var highest = height - ScreenMargin.Y - above * PlateHeight;
        var deepest = ScreenMargin.Y + (count - 1 - above) * PlateHeight;
        return MathF.Min(MathF.Max(mine + pushed / count, deepest), highest);
    }

    private bool IsOfEnemy => Data is FieldObjectNpcTroop;

    protected override void BindProperty(Lifetime until)
    {
        _goSubCommander.Active = false;
        Runtime.Part<Plates>().Shown.Add(this);
        until.OnEnd(() => Runtime.Part<Plates>().Shown.Remove(this));
        FightCover.Current.Portraits.Add(this);
        until.OnEnd(() => FightCover.Current.Portraits.Remove(this));
        EarlyWarningManager.Instance.OnEarlyWarningDataChanged.Listen(until, () => _hasViewChanged = true);
        ForgetPlace();
        _opacity = 1;
        until.OnEnd(_troopIcon.Unbind);
        until.OnEnd(_badge.Clear);
        ListenToOwner(until, UpdateProperty);
        ListenToSelection(until, UpdateProperty);
        ListenToSelection(until, UpdateActive);
        ListenToSelection(until, ForgetPlace);
        Data?.OnSoldiersChanged.Listen(until, _ => UpdateSoldierAmount());
        Data?.OnStateIconChanged.Listen(until, UpdateProperty);
        Data?.OnStartSkill.Listen(until, OnSkillStart);
    }

    protected override void UpdateProperty()
    {
        if (Data is not { } troop)
            return;
        _troopIcon.SetData(
            troop,
            bShowStateIcon: false,
            bShowRageGuage: troop.IsInBattle && Floatable!.IsShowRageGuage,
            bShowHpGauge: true
        );
        var scale = IsEmphasised ? 1 : FightingScale;
        _troopIcon.Owner.LocalScale = new Vector3(scale, scale, 1);
        _goRightSelectedPanel.Active = IsEmphasised;
        _goBottomUnselectedPanel.Active = !IsEmphasised;

        // All of the player's troops in an adventure have the same owner, so their commanders' names are shown.
        var leader = IsInAdventure && !troop.IsMonster ? troop.GetPrimaryCommanderData()?.Name : null;
        var name = Markup.Literal(leader ?? (troop.IsMonster ? troop.GetName() : troop.GetUserName(withAllianceInitial: true)));
        _txtCharacterName.Text = troop is FieldObjectNpcTroop ? troop.GetPrimaryCommanderData()?.Name ?? name : name;
        _txtBottomCharacterName.Text = name;
        _txtCharacterName.Color = _txtBottomCharacterName.Color = _imgFollowLine.Color = NameColor;
        var enemies = AdventureFieldStateMachine.Current?.Stage.Enemies;
        _goStageMark.Active = enemies?.Boss?.ObjectId == troop.ObjectId;
        _stageMark.Sprite = _goStageMark.Active ? FieldSprites.Get(enemies!.MarkOf(troop.ObjectId)) : null;
        WordsPlace.LocalPosition = new Vector3(0, _goStageMark.Active ? WordsHeightWithMark : WordsHeight, 0);
        UpdateSoldierAmount();

        var work = troop.GetWorkSpan();
        _scoutProgressSlider.Owner.Active = work is not null;
        if (work is var (start, end))
            _scoutProgressSlider.SetData(start, end);
    }

    private void UpdateSoldierAmount()
    {
        var text = Data is { } troop ? GetSoldierLine(troop) : "";
        foreach (var label in _txtSoldierAmounts)
            label.Text = text;
        // A stranger's number of soldiers is secret. The panel of a selected troop says so; the label below other portraits is hidden.
        _txtSoldierAmounts[^1].Owner.Active = Data is { } shown && !IsSecret(shown);
    }

    private static bool IsSecret(FieldObjectTroop troop) =>
        troop is { IsMonster: false, FieldObjectType: not (EFieldObjectType.Scout or EFieldObjectType.AssistCarriage) }
        && troop.IsOpponentOrEnemy();

    private static string GetSoldierLine(FieldObjectTroop troop)
    {
        if (troop.FieldObjectType is EFieldObjectType.Scout or EFieldObjectType.AssistCarriage)
            return Markup.Literal(troop.GetName());
        if (IsSecret(troop))
            return StringTable.GetUIString("TroopsUnitsSecret") ?? "";
        return (troop.BattleState == EBattleState.Battle ? troop.CurSoldierAmount : troop.CurrentSoldierCount).ToThousandSeperated();
    }

    private void OnSkillStart(SkillStartData skill)
    {
        if (skill.commanderId == 0 || skill.commanderId != Data?.SecondaryCommanderId)
            return;
        _badge.Clear();
        _goSubCommander.Active = true;
        _imgSubCommanderIcon.Sprite = TroopFaces.OfCommander(skill.commanderId);
        if (DataContext.Tables.CommanderBasic.GetDataNodeByIndex(skill.commanderId) is { } commander)
            _imgSubCommanderBackground.Color = CommanderResource.Instance.FindRarityColor(commander.Rarity);
        _subCommanderComes.Play().Forget();
        Util.DelayedCall(() => _goSubCommander.Active = false, BadgeSeconds).EndWith(_badge);
    }
}
