using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A panel beside an object of the map: what it is, and what the player can do about it. It comes and goes with the selection. Its second
/// page explains the kind of object; a guest of another world sees a notice in place of the buttons.
/// </summary>
public abstract class UIFieldObjectBasePopup : UIDirectionPopupBase
{
    private const string Sand = "ui/scene-dunes-map";
    private const string Snow = "ui/scene-pass-map";

    private readonly AssetSlot<Sprite> _land = new();

    /// <summary>The land on which it stands. The template's picture is that for grass.</summary>
    [Required]
    private Picture _scene = null!;

    [Required]
    private UIFieldObjectThumbnail _thumbnail = null!;

    [Required]
    private Label _txtmName = null!,
        _txtmLevel = null!,
        _txtmLocation = null!,
        _txtmInfoScript = null!,
        _txtmRefusal = null!;

    [Required]
    private SceneObject _mainPage = null!,
        _infoPage = null!,
        _buttons = null!,
        _visitObject = null!;

    [Required]
    private UIORVEKButton _btnInfo = null!,
        _btnInfoBack = null!,
        _btnAttack = null!,
        _btnScout = null!,
        _btnRally = null!,
        _btnSupport = null!;

    private Sprite? _grass;
    private Vector2? _shownPlace;

    /// <summary>The buttons that panels of all kinds share.</summary>
    [Flags]
    protected enum EAction
    {
        None = 0,
        Attack = 1,
        Scout = 2,
        Rally = 4,
        Support = 8,
    }

    public FieldObjectCommon? TargetFieldObject { get; private set; }

    protected static bool IsVisiting => SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;

    /// <summary>The text of the second page; null or empty for a panel without one.</summary>
    protected virtual string? InfoText => StringTable.GetUILayerPopupHelpString(PopupNode?.Id ?? "");

    /// <summary>Comes before the panel is shown. `details` is the server's answer about the object, for those that ask for one.</summary>
    public virtual void SetObject(FieldObjectCommon one, object? details)
    {
        TargetFieldObject = one;
        SetPoint(new Vector3(one.GetWorldPosition(), 0));
    }

    public override IFieldObject? GetTutorialFieldObject() => TargetFieldObject;

    public override void Initialize(DataCenter.UILayerPopup.DataNode row)
    {
        base.Initialize(row);
        UpdateInfo();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (TargetFieldObject is not { } one)
            return;
        OnClick(_btnInfo, () => ShowPage(isInfo: !_infoPage.Active));
        OnClick(_btnInfoBack, () => ShowPage(isInfo: false));
        OnClick(_btnAttack, one.RequestMarch);
        OnClick(_btnScout, () => PanelActions.Scout(one));
        OnClick(_btnRally, () => PanelActions.StartRally(one).Forget());
        OnClick(_btnSupport, () => PanelActions.OpenStation(one).Forget());
        one.OnRelationShipChanged.Listen(_disposables, _ => UpdateProperty());
        RallyManager.Instance.OnRallyCreatedOrRemoved.Listen(_disposables, UpdateProperty);
        AllianceManager.Instance.OnChangeEvent.Listen(_disposables, UpdateProperty);
        ShowPage(isInfo: false);
        ShowLand(one.GetWorldPosition());
        UpdateInfo();
        UpdateProperty();
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        // Otherwise the next touch would only take back a selection that nobody sees.
        FieldObjectTouchManager.Instance.OnPanelClosed(TargetFieldObject);
        FieldObjectPanels.Instance.OnClosed(this);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        TargetFieldObject = null;
        _shownPlace = null;
    }

    /// <summary>The drawing that stands on the panel's grass.</summary>
    protected virtual string? GetPicture(FieldObjectCommon one) => FieldObjectPictures.GetPath(one);

    protected virtual string GetTitle(FieldObjectCommon one) => one.GetNameBesideLevel();

    protected virtual void UpdateProperty()
    {
        if (TargetFieldObject is not { } one)
            return;
        _thumbnail.Show(GetPicture(one), FieldObjectPictures.GetBannerColor(one));
        _txtmName.Text = Markup.Literal(GetTitle(one));
        _txtmLevel.Text = one.GetLevel() > 0 ? StringUtil.FormatUI("LevelString", one.GetLevel()) : "";
        _buttons.Active = !IsVisiting;
        _visitObject.Active = IsVisiting;
        ShowPlace(one.GetWorldPosition());
    }

    /// <summary>
    /// Shows these of the shared buttons. Rally stays away where the kind cannot be rallied against. What would be refused is dimmed, and the
    /// reasons stand above the buttons, behind that of a panel's own button.
    /// </summary>
    protected void ShowActions(EAction actions, Refusal? ownRefusal = null)
    {
        if (TargetFieldObject is not { } one)
            return;
        var hasRally = actions.HasFlag(EAction.Rally) && one.IsRallyTarget();
        var isUnderWay = hasRally && RallyManager.IsRallyTarget(one.ObjectId);
        var place = one as FieldObjectStayableBase;
        var attack = Offer(_btnAttack, actions.HasFlag(EAction.Attack), () => place?.GetAttackRefusal(isRally: false));
        var rally = Offer(
            _btnRally,
            hasRally,
            () => place?.GetAttackRefusal(isRally: true) ?? RallyManager.Instance.GetStartRefusal(one.ObjectId)
        );
        _btnRally.Text = StringUtil.FormatUI(isUnderWay ? "MapObject_RallyUnderWay" : "MapObject_Rally");
        // Its button says it, or the attack's reason is the same.
        if (isUnderWay || attack is not null)
            rally = null;
        var scout = Offer(_btnScout, actions.HasFlag(EAction.Scout), () => ScoutManager.GetScoutRefusal(one));
        var support = Offer(_btnSupport, actions.HasFlag(EAction.Support), () => (one as FieldObjectCity)?.GetSupportRefusal());
        _buttons.Active = !IsVisiting && _buttons.Children.Any(static button => button.Active);
        _txtmRefusal.Text = string.Join(
            '\n',
            new[] { ownRefusal, attack, rally, scout, support }.OfType<Refusal>().Select(static why => why.Text).Distinct()
        );
        _txtmRefusal.Owner.Active = _buttons.Active && _txtmRefusal.Text.Length > 0;
    }

    // A dimmed button still answers why not.
    private static Refusal? Offer(UIORVEKButton button, bool isOffered, Func<Refusal?> ask)
    {
        var refusal = isOffered ? ask() : null;
        button.Owner.Active = isOffered;
        button.State = StateOf(refusal is null);
        return refusal;
    }

    protected static EUIButtonState StateOf(bool isPossible) => isPossible ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    protected void OnClick(UIORVEKButton button, Action action) => button.OnClick.Listen(_disposables, action);

    protected static void ShowRewards(UIBaseItemList list, IReadOnlyList<DisplayReward> rewards) =>
        list.AddOrUpdateItems<UIStuffIcon>(
            rewards.Count,
            (index, icon) =>
                icon.SetData(rewards[index].Type, rewards[index].Id, rewards[index].Amount, UIStuffIconContextParams.ShowTooltipOnly)
                    .Apply()
        );

    /// <summary>An alliance or a player with the alliance's initial, safe for a label; the word for none without a name.</summary>
    protected static string NameOrNone(string? initial, string? name) =>
        string.IsNullOrEmpty(name) ? StringUtil.FormatUI("None") : Markup.Literal(AllianceUtil.GetFullName(initial, name));

    protected override void Follow()
    {
        if (TargetFieldObject is not { } one)
            return;
        StayBeside(one.GetWorldPosition(), one.GetVisualRadius());
        ShowPlace(one.GetWorldPosition());
    }

    private void ShowPlace(Vector2 place)
    {
        var whole = Vector2.Round(place);
        if (_shownPlace == whole)
            return;
        _shownPlace = whole;
        _txtmLocation.Text = place.ToCoordinateString();
    }

    private void ShowLand(Vector2 place)
    {
        _grass ??= _scene.Sprite;
        _scene.Sprite = TerrainManager.Instance.GroundAt(place) switch
        {
            GroundKind.Sand => _land.Get(Sand, Life),
            GroundKind.Snow => _land.Get(Snow, Life),
            _ => _grass,
        };
    }

    private void UpdateInfo()
    {
        _txtmInfoScript.Text = InfoText ?? "";
        _btnInfo.Owner.Active = _txtmInfoScript.Text.Length > 0;
    }

    private void ShowPage(bool isInfo)
    {
        _mainPage.Active = !isInfo;
        _infoPage.Active = isInfo;
    }
}
