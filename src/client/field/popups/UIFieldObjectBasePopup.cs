using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Base of the panels beside objects on the map. A panel shows the object's details and buttons for what the player can do, and closes when
/// the selection ends. A second page explains the kind of object. In another world that the player visits, a notice replaces the buttons.
/// </summary>
public abstract class UIFieldObjectBasePopup : UIDirectionPopupBase
{
    private const string Sand = "ui/scene-dunes-map";
    private const string Snow = "ui/scene-pass-map";

    private readonly AssetSlot<Sprite> _land = new();

    // The landscape behind the object's picture: grass, sand or snow, like the ground on the map.
    [Required]
    private Picture _scene;

    [Required]
    private UIFieldObjectThumbnail _thumbnail;

    [Required]
    private Label _txtmName,
        _txtmLevel,
        _txtmLocation,
        _txtmInfoScript,
        _txtmRefusal;

    [Required]
    private SceneObject _mainPage,
        _infoPage,
        _buttons,
        _visitObject;

    [Required]
    private UIORVEKButton _btnInfo,
        _btnInfoBack,
        _btnAttack,
        _btnScout,
        _btnRally,
        _btnSupport;

    private Sprite? _grass;
    private Vector2? _shownPlace;

    /// <summary>The buttons that all panels share.</summary>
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

    /// <summary>
    /// The text of the second page, which explains the kind of object. The panel has no such page when this is null or empty.
    /// </summary>
    protected virtual string? InfoText => StringTable.GetUILayerPopupHelpString(PopupNode?.Id ?? "");

    /// <summary>
    /// Sets the panel's object, before the panel is shown. `details` is the server's answer, for panels that ask for one.
    /// </summary>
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
        // Ends the object's selection. Otherwise the player's next tap would only end the selection and do nothing else.
        FieldObjectTouchManager.Instance.OnPanelClosed(TargetFieldObject);
        FieldObjectPanels.Instance.OnClosed(this);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        TargetFieldObject = null;
        _shownPlace = null;
    }

    /// <summary>Returns the path of the image that shows the object in the panel.</summary>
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
    /// Shows the given buttons. If an action is not possible, its button is dimmed and the reason is listed above the buttons. Some panels
    /// have one more button; `ownRefusal` is the reason against its action, and is listed first.
    /// </summary>
    protected void ShowActions(EAction actions, Refusal? ownRefusal = null)
    {
        if (TargetFieldObject is not { } one)
            return;
        var hasRally = actions.HasFlag(EAction.Rally) && one.IsRallyTarget();
        var underWay = hasRally ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(one.ObjectId) : null;
        var canJoin = underWay is { IsOpenToMe: true };
        var place = one as FieldObjectStayableBase;
        var attack = ShowButton(_btnAttack, actions.HasFlag(EAction.Attack), () => place?.GetAttackRefusal(isRally: false));
        var rally = ShowButton(
            _btnRally,
            hasRally,
            () => canJoin ? null : place?.GetAttackRefusal(isRally: true) ?? RallyManager.Instance.GetStartRefusal(one.ObjectId)
        );
        _btnRally.Text = (underWay, canJoin) switch
        {
            (null, _) => StringUtil.FormatUI("MapObject_Rally"),
            (_, true) => StringUtil.FormatUI("Rally_Join"),
            _ => StringUtil.FormatUI("MapObject_RallyUnderWay"),
        };
        // The reason against a rally is not listed if the rally's button already says that a rally is under way, or if an attack is refused
        // too.
        if (underWay is not null || attack is not null)
            rally = null;
        var scout = ShowButton(_btnScout, actions.HasFlag(EAction.Scout), () => ScoutManager.GetScoutRefusal(one));
        var support = ShowButton(_btnSupport, actions.HasFlag(EAction.Support), () => (one as FieldObjectCity)?.GetSupportRefusal());
        _buttons.Active = !IsVisiting && _buttons.Children.Any(static button => button.Active);
        _txtmRefusal.Text = string.Join(
            '\n',
            new[] { ownRefusal, attack, rally, scout, support }.OfType<Refusal>().Select(static why => why.Text).Distinct()
        );
        _txtmRefusal.Owner.Active = _buttons.Active && _txtmRefusal.Text.Length > 0;
    }

    // Shows or hides a button, and dims it when its action would be refused. A tap on a dimmed button still shows the reason.
    private static Refusal? ShowButton(UIORVEKButton button, bool isOffered, Func<Refusal?> ask)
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

    /// <summary>
    /// Returns a player's or alliance's name with the alliance's initial before it, escaped so that a label shows it as it is. If there is
    /// no name, returns the word for "none".
    /// </summary>
    protected static string NameOrNone(string? initial, string? name) =>
        string.IsNullOrEmpty(name) ? StringUtil.FormatUI("None") : Markup.Literal(AllianceUtil.GetFullName(initial, name));

    /// <summary>Returns an alliance's name; only its initial while the server has not told the name.</summary>
    protected static string AllianceOrNone(string? initial, string? name) =>
        string.IsNullOrEmpty(name) ? NameOrNone("", initial) : NameOrNone(initial, name);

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

    /// <summary>Shows the text of the second page, for panels whose text has changed.</summary>
    protected void UpdateInfo()
    {
        _txtmInfoScript.Text = InfoText;
        _btnInfo.Owner.Active = _txtmInfoScript.Text.Length > 0;
    }

    private void ShowPage(bool isInfo)
    {
        _mainPage.Active = !isInfo;
        _infoPage.Active = isInfo;
    }
}
