using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The round buttons below a selected troop: orders for one of the player's own, and for any other troop what the player can do about it,
/// such as attack or scout it.
/// </summary>
public sealed class UITroopBalloonFloating : UITroopFloatingBase
{
    public enum EButtonType
    {
        GoHome = 1,
        Hold,
        Recon,
        Attack,
        Information,
        Disperse,
        Join,
        Rally,
        ScoutRecon,
    }

    // The width of the label with the marching time, in canvas units. It is between the troop and its buttons.
    private const float TimeWidth = 84;

    // How far up the buttons have moved, in canvas units, when they are wholly beside the label with the marching time.
    private const float FullLift = 16;

    // The buttons from left to right. Those that are not needed are hidden.
    [Below]
    private List<BalloonButton> _buttons = [];

    /// <summary>The part of the screen that the buttons cover, in pixels.</summary>
    public Area Cover
    {
        get
        {
            var row = Owner.Children[0].MakeRect();
            var whole = row.OnScreen;
            return Area.Around(whole.Centre, new Vector2(whole.Width * row.PreferredSize.X / row.Size.X, whole.Height));
        }
    }

    private static TroopManager Troops => TroopManager.Instance;

    /// <summary>Returns the buttons for a troop, from left to right.</summary>
    public static EButtonType[] GetButtons(FieldObjectTroop troop) =>
        troop.GetRelationship() switch
        {
            ERelationship.Me => GetOwnButtons(troop),
            ERelationship.Ally when troop is FieldObjectRallyTroop rally && rally.GetRallyInfo()?.IsOpenToMe == true =>
            [
                EButtonType.Information,
                EButtonType.Join,
            ],
            ERelationship.Ally when troop.FieldObjectType is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop =>
            [
                EButtonType.Information,
            ],
            ERelationship.Ally => [],
            _ => GetStrangersButtons(troop),
        };

    protected override int Side => -1;

    protected override bool CheckActive() => BattleManager.IsNearEnough && !(IsInAdventure && IsAdventureIn(EAdventureFieldState.Prepare));

    // Keeps the buttons off those of the main screen. At the screen's left edge they move to the right, since higher up they would cover
    // the troop's portrait.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        point = base.Settle(point, unit);
        var row = Owner.Children[0].MakeRect();
        // `row.Size.X` always has room for the largest number of buttons. Only the visible ones must stay on the screen, and
        // `PreferredSize.X` is their width.
        var size = new Vector2(row.PreferredSize.X, row.Size.Y) * unit;
        var (least, most) = (HudRim.FreePart(unit).X + size.X / 2, Screen.Size.X - size.X / 2);
        if (!Area.Between(default, Screen.Size).Grown(size.Y).Contains(point) || most < least)
            return point;
        point.X = Math.Clamp(point.X, least, most);
        // The label with the marching time is between the troop and its buttons. When the buttons must move up, they also move to the
        // right, beside that label.
        var aside = (size.X + TimeWidth * unit) / 2 * MathF.Min(1, FindLift(point) / (FullLift * unit));
        point.X = MathF.Min(point.X + aside, most);
        return point with { Y = point.Y + FindLift(point) };

        float FindLift(Vector2 at) => HudRim.LiftAbove(new Area(at.X - size.X / 2, at.Y - size.Y, size.X, size.Y), unit);
    }

    protected override void BindProperty(Lifetime until)
    {
        Data?.OnTroopStateChanged.Listen(until, _ => UpdateProperty());
        Data?.OnStateIconChanged.Listen(until, UpdateProperty);
        ListenToOwner(until, UpdateProperty);
    }

    protected override void UpdateProperty()
    {
        if (Data is not { } troop)
            return;
        _buttons.ShowEach(
            GetButtons(troop),
            (button, type) =>
            {
                button.Show(GetIcon(type), StringTable.GetUIString($"TroopButton_{type}"), () => OnClickButton(type));
                button.Owner.Name = type.ToString();
            }
        );
    }

    private static EButtonType[] GetOwnButtons(FieldObjectTroop troop) =>
        troop switch
        {
            { FieldObjectType: EFieldObjectType.RallyTroop } => [EButtonType.Disperse],
            { FieldObjectType: EFieldObjectType.AssistCarriage } => [EButtonType.GoHome],
            FieldObjectScoutTroop { ScoutState: EScoutState.InProgress or EScoutState.Recon } => [],
            FieldObjectScoutTroop { ScoutState: EScoutState.Waiting } when FogManager.Instance.FogData is { IsAllCleared: false } =>
            [
                EButtonType.ScoutRecon,
                EButtonType.GoHome,
            ],
            FieldObjectScoutTroop => [EButtonType.GoHome],
            { CurrentTroopState: TroopState.Moving } => IsInAdventure ? [EButtonType.Hold] : [EButtonType.Hold, EButtonType.GoHome],
            { CurrentTroopState: TroopState.Defeating or TroopState.ReturningHome } => [],
            _ => IsInAdventure ? [] : [EButtonType.GoHome],
        };

    private static EButtonType[] GetStrangersButtons(FieldObjectTroop troop)
    {
        var isVisiting = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        if (troop.FieldObjectType == EFieldObjectType.Scout)
            return [];
        if (isVisiting || troop is FieldObjectUserTroop { CurrentTroopState: TroopState.Defeating })
            return [EButtonType.Information];
        if (troop.IsMonster)
            return [EButtonType.Attack];
        if (troop.FieldObjectType == EFieldObjectType.RallyTroop && troop.IsRallyTarget())
            return [EButtonType.Information, EButtonType.Recon, EButtonType.Attack, EButtonType.Rally];
        return [EButtonType.Information, EButtonType.Recon, EButtonType.Attack];
    }

    private static BalloonIconType GetIcon(EButtonType type) =>
        type switch
        {
            EButtonType.GoHome => BalloonIconType.Return,
            EButtonType.Hold => BalloonIconType.Stop,
            EButtonType.Recon or EButtonType.ScoutRecon => BalloonIconType.ObservationPost,
            EButtonType.Attack => BalloonIconType.Battle,
            EButtonType.Disperse => BalloonIconType.Disperse,
            EButtonType.Join => BalloonIconType.Join,
            EButtonType.Rally => BalloonIconType.Rally,
            _ => BalloonIconType.Information,
        };

    private void OnClickButton(EButtonType type)
    {
        if (Data is not { } troop)
            return;
        // When the troop cannot be scouted, it stays selected, so that the player can choose another button.
        if (type == EButtonType.Recon && ScoutManager.GetScoutRefusal(troop) is { } refusal)
        {
            refusal.Show();
            return;
        }
        switch (type)
        {
            case EButtonType.GoHome when Troops.MultiSelected:
                Troops.AllMoveToHome();
                break;
            case EButtonType.GoHome:
                troop.RequestMoveToHome();
                break;
            case EButtonType.Hold when Troops.MultiSelected:
                Troops.AllHold();
                break;
            case EButtonType.Hold:
                troop.RequestHold();
                break;
            case EButtonType.Recon:
                ScoutManager.Instance.OpenDispatch(troop);
                break;
            case EButtonType.Attack:
                troop.RequestMarch();
                break;
            case EButtonType.Information:
                ScreenShortcuts.OpenProfilePopup(troop.CharacterId).Forget();
                break;
            case EButtonType.Disperse:
                AskToDisperse(troop.ObjectId);
                break;
            case EButtonType.Join:
                PanelActions.JoinRally(RallyManager.Instance.GetRallyInfoFromRallyObjectId(troop.ObjectId)).Forget();
                break;
            case EButtonType.Rally:
                PanelActions.StartRally(troop).Forget();
                break;
            case EButtonType.ScoutRecon when troop is FieldObjectScoutTroop scout:
                ScoutManager.Instance.ExploreNearestFog(scout).Forget();
                break;
        }
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
    }

    // Ends the rally after the player has confirmed it. The rally is looked up only then, since it may be over by that time.
    private static void AskToDisperse(long rallyId) =>
        UIManager.Instance.Ask(
            "UIRallyCancel",
            () =>
            {
                if (RallyManager.Instance.GetRallyInfoFromRallyObjectId(rallyId) is { } rally)
                    RallyManager.Instance.RequestRallyDisperse(rally).Forget();
            }
        );
}
