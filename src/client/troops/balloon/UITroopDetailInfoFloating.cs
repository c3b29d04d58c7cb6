using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The portrait of a troop that is picked or fights, with its gauges, its name and its soldiers. It stands over its troop, and in a fight where it
/// hides nobody. In a stage's fight the enemies' are behind them, and of the player's troops only a picked one has it.
/// </summary>
public sealed partial class UITroopDetailInfoFloating : UITroopFloatingBase, IBattlePortrait
{
    private const float BadgeSeconds = 2;
    private const float FadeSeconds = 0.5f;

    // The portraits of a fight are smaller than that of a troop that is picked.
    private const float FightingScale = 0.79f;

    // In units of the canvas, from its middle: where what a skill changes is told, over its name and over the mark of a stage's boss.
    private const float OverName = 69;
    private const float OverMark = 105;

    // In units of the canvas, to the main screen's buttons.
    private const float RoomAround = 4;
    private static readonly Vector2 BeforeStage = new(150, -104);

    // From its middle to the last of its men.
    private const float BehindMen = 62;

    // The height that a plate takes of the screen in a stage, where up to five troops of each side fight in one place.
    private const float PlateSize = 105;

    // From a plate's middle to the screen's edges: the lists of both sides, the clock and the boss's bar have their room there.
    private static readonly Vector2 StageRim = new(312, 150);
    private static readonly Comparison<UITroopDetailInfoFloating> FromTheTop = static (one, other) =>
        other._place.Y.CompareTo(one._place.Y);

    /// <summary>Those that are shown.</summary>
    private sealed class Plates : RuntimePart
    {
        public readonly List<UITroopDetailInfoFloating> Shown = [];
    }

    private Vector2 _place;

    // Ends with the sub commander's badge.
    private readonly Lifetime _badge = new();

    [Required]
    private UITroopIconSimple _troopIcon = null!;

    [Required]
    private AlphaGroup _fade = null!;

    [Required]
    public SceneObject WordsPlace { get; private set; } = null!;

    /// <summary>One of the two is shown: the first while the troop is picked.</summary>
    [Required]
    private SceneObject _goRightSelectedPanel = null!,
        _goBottomUnselectedPanel = null!;

    [Required]
    private Label _txtCharacterName = null!,
        _txtBottomCharacterName = null!;

    /// <summary>In both panels: the soldiers, or what a scout or a carriage is called.</summary>
    [Required]
    private List<Label> _txtSoldierAmounts = [];

    [Required]
    private Picture _imgFollowLine = null!;

    /// <summary>Over the portrait of a stage's boss: how his slot marks him.</summary>
    [Required]
    private SceneObject _goStageMark = null!;

    [Required]
    private Picture _stageMark = null!;

    [Required]
    private SceneObject _goSubCommander = null!;

    [Required]
    private Picture _imgSubCommanderIcon = null!;

    [Required]
    private TweenPlayer _subCommanderComes = null!;

    /// <summary>Runs while a scout explores.</summary>
    [Required]
    private UITimerSlider _scoutProgressSlider = null!;

    // The player's own troops are picked by being held.
    private bool IsEmphasised => Data is FieldObjectUserTroop troop && troop.IsMine() ? IsGrabbed : IsSelected;

    // A kingdom's boss has a bar of his own, at the top of the screen. In a stage's crowd the player's troops show theirs in the list beside it.
    protected override bool CheckActive() =>
        BattleManager.IsNearEnough
        && (Data is not FieldObjectRaidBoss || IsEmphasised)
        && (
            !IsInAdventure
            || IsAdventureIn(EAdventureFieldState.Prepare)
            || IsAdventureIn(EAdventureFieldState.Ingame) && (IsOfEnemy || IsEmphasised)
        );

    // On the map portraits are not mixed up with the main screen's buttons, and give way to their troop's victory.
    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        _clearness = MathF.Min(1, _clearness + (float)GameClock.Delta / FadeSeconds);
        StandClear();
        var name = IsEmphasised ? _txtCharacterName : _txtBottomCharacterName;
        _isMixedUp = !IsInAdventure && (IsBelowButtons(_troopIcon.Owner) || IsBelowButtons(name.Owner) || IsBelowVictory);
        if (_isMixedUp)
            _clearness = 0;
        _fade.Alpha = IsBeaten ? MathF.Max(0, _fade.Alpha - (float)GameClock.Delta / FadeSeconds) : MathF.Max(0, _clearness);
    }

    // In a stage whoever has lost his last man goes with his band, though the record keeps him until the result.
    private bool IsBeaten => IsInAdventure && Data is { IsInBattle: true, CurSoldierAmount: <= 0 } or { IsDefeated: true };

    private bool IsBelowVictory =>
        UIFloatingManager.Instance.GetFloating(Floatable!, EFloatingId.FieldObjectBattleResultVictory) is { IsActive: true };

    private static bool IsBelowButtons(SceneObject part)
    {
        var unit = UIManager.Instance.RootCanvas.Scale;
        return HudRim.Covers(part.MakeRect().OnScreen.Grown(RoomAround * unit), unit);
    }

    protected override int Side => IsInAdventure ? 0 : 1;

    protected override bool StepsAside => IsInAdventure;

    // Before a stage starts the field is free in front of its enemies, and the others stand above and below.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (IsInAdventure && IsAdventureIn(EAdventureFieldState.Prepare) && Data is FieldObjectNpcTroop)
            return point + BeforeStage * unit;
        return base.Settle(point, unit);
    }

    // Close behind the last of its men.
    private float FindRear(in Area cover, float unit)
    {
        var looksRight = MathF.Sin(float.DegreesToRadians(Floatable!.GetDirectionDegree())) > 0;
        return looksRight ? cover.Min.X - BehindMen * unit : cover.Max.X + BehindMen * unit;
    }

    // The plates of one side stand below each other.
    protected override Vector2 MakeRoom(Vector2 wanted)
    {
        if (!IsAdventureIn(EAdventureFieldState.Ingame) || Followed is not { } troop)
            return wanted;
        // Wherever the record has the enemy.
        var screen = UIManager.Instance.ScreenSize;
        if (wanted.X != 0 && Lens.Main is { } lens && Floatable!.FindCover(lens) is { } cover)
        {
            var unit = Screen.Size.X / screen.X;
            wanted = new Vector2((FindRear(cover, unit) - lens.ToScreen(troop.Position).X) / unit, 0);
        }
        var stand = UIManager.Instance.GameWorldPositionToScreenPoint(troop.Position);
        _place = stand + wanted;
        // A troop out of view has a pointer at the edge.
        var isInView = new Area(0, 0, screen.X, screen.Y).Contains(stand);
        if (!isInView)
            return wanted;
        var place = IsBeaten ? _place : _place with { Y = FindRow(screen.Y) };
        return Vector2.Clamp(place, StageRim, Vector2.Max(StageRim, screen - StageRim)) - stand;
    }

    // Each plate finds the same rows for all of its side.
    private float FindRow(float height)
    {
        var shown = Runtime.Part<Plates>().Shown;
        shown.Sort(FromTheTop);
        var (lowest, pushed, mine, above, count) = (float.MaxValue, 0f, 0f, 0, 0);
        foreach (var plate in shown)
        {
            if (plate.IsBeaten || !plate.Owner.ActiveInTree || plate.IsOfEnemy != IsOfEnemy)
                continue;
            lowest = MathF.Min(plate._place.Y, lowest - PlateSize);
            pushed += plate._place.Y - lowest;
            if (plate == this)
                (mine, above) = (lowest, count);
            count++;
        }
        // As many rows as there are others stay free above it and below it.
        var highest = height - StageRim.Y - above * PlateSize;
        var deepest = StageRim.Y + (count - 1 - above) * PlateSize;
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
        EarlyWarningManager.Instance.OnEarlyWarningDataChanged.Listen(until, () => _isViewNew = true);
        LeaveStand();
        _clearness = 1;
        until.OnEnd(_troopIcon.Unbind);
        until.OnEnd(_badge.Clear);
        ListenToOwner(until, UpdateProperty);
        ListenToSelection(until, UpdateProperty);
        ListenToSelection(until, UpdateActive);
        ListenToSelection(until, LeaveStand);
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

        // In a stage all troops of one side are the player's.
        var leader = IsInAdventure && !troop.IsMonster ? troop.GetPrimaryCommanderData()?.Name : null;
        var name = Markup.Literal(leader ?? (troop.IsMonster ? troop.GetName() : troop.GetUserName(withAllianceInitial: true)));
        _txtCharacterName.Text = troop is FieldObjectNpcTroop ? troop.GetPrimaryCommanderData()?.Name ?? name : name;
        _txtBottomCharacterName.Text = name;
        _txtCharacterName.Color = _txtBottomCharacterName.Color = _imgFollowLine.Color = NameColor;
        var enemies = AdventureFieldStateMachine.Current?.Stage.Enemies;
        _goStageMark.Active = enemies?.Boss?.ObjectId == troop.ObjectId;
        _stageMark.Sprite = _goStageMark.Active ? FieldSprites.Get(enemies!.MarkOf(troop.ObjectId)) : null;
        WordsPlace.LocalPosition = new Vector3(0, _goStageMark.Active ? OverMark : OverName, 0);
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
        // That a stranger's number is secret matters only to whoever asks.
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
        _subCommanderComes.Play().Forget();
        Util.DelayedCall(() => _goSubCommander.Active = false, BadgeSeconds).EndWith(_badge);
    }
}
