/*
 * Shows the selectable civilizations with a preview of the chosen one, in one of two modes that
 * the scene id tells apart: first selection, or change of the present civilization.
 * HandleInitialize fills the list and chooses a starting row. That call and later clicks on the
 * list go through Choose, which stores the row in _currentCivilizationNode and redraws the
 * preview, bonuses and buttons. The buttons act on that field: Confirm starts the prologue, while
 * the item and gem buttons open the change popup.
 */
using DataCenter;
using R3;
using CivilizationRow = DataCenter.CivilizationBasic.DataNode;

namespace Verdanth;

/// <summary>The screen on which a newcomer chooses a civilization, and on which a player can later change it for an item or gems.</summary>
public sealed class UICivilizationScene : UIScene
{
    private const string ChangeScene = "CivilizationChangeScene";
    private const string ChangeItem = SpecialItems.ChangeCivilization;

    private readonly AssetSlot<Sprite> _emblem = new(),
        _town = new(),
        _sky = new();

    [Required]
    private UIBaseItemList _civilizationItems;

    [Required]
    private Picture _imgCivilizationIcon,
        _previewImgCiviliztion,
        _imgBackground;

    // Where the feet of the civilization's showcase commander are.
    [Required]
    private SceneObject _showcaseRoot;

    [Required]
    private UIStuffIconCommanderPortrait _uiCommanderPortrait;

    // Shows the chosen civilization's bonus. While the player compares another civilization with the present one, it shows the present
    // one's bonus.
    [Required]
    private UICivilizationBuffBlock _preBuff;

    // The bonus that a change would bring, shown beside the present one.
    [Required]
    private UICivilizationBuffBlock _proBuff;

    [Required]
    private UIORVEKButton _buttonSelect,
        _itemUseButton,
        _representTooptipBtn;

    [Required]
    private UICostButtonWidget _costButton;
    private Label? _txtmName,
        _txtmDescription,
        _txtmStartingCommanderName,
        _txtmStartingCommanderSubName,
        _txtmCount;
    private List<SceneObject> _selectModeOnGO = [],
        _changeModeOnGO = [];

    // Shown instead of `_proBuff` while the player's present civilization is chosen.
    private SceneObject? _compareHint;
    private TweenPlayer? _showsAnother;
    private CivilizationRow? _currentCivilizationNode;
    private Commander3D? _showcase;
    /// <summary>
    /// True while Confirm waits for the prologue, so that a second click does not start it again.
    /// </summary>
    private bool _created;

    public bool IsChangeMode => Node?.Id == ChangeScene;

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => IsChangeMode ? ("DefaultScene", null) : default;

    // Whether the player already has a city in another world. Then the player need not found a city in this world, and the screen has a
    // way back.
    private static bool HasOtherCity => StaticNetworkInfo.LoginType == StaticNetworkInfo.ELoginType.CreateCharacter;

    /// <summary>
    /// Looked up on each use, so comparisons follow the player's current civilization; null when
    /// the table has no row for it.
    /// </summary>
    private static CivilizationRow? Present =>
        DataContext.Tables.CivilizationBasic.GetDataNode(MyCharacterContextManager.Instance.CurrentCivilizationType);

    /// <summary>
    /// Null when the store does not list the change item or gives it no cost; the gem button then
    /// stays hidden.
    /// </summary>
    private static DataCenter.StoreNormal.CostNode? Price => DataContext.Tables.StoreNormal.GetDataNode(ChangeItem)?.CostNode;

    public override void Back()
    {
        // Change mode takes the ordinary way back even if the player has a city elsewhere; the
        // login's way back is for selection alone.
        if (IsChangeMode || !HasOtherCity)
            base.Back();
        else
            CharacterLogin.GoBack();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _created = false;
        // Cleared before the first Choose below, which returns early for a row that is already
        // current and keeps a picture if there was an earlier one.
        _currentCivilizationNode = null;
        _selectModeOnGO.SetActiveSafe(!IsChangeMode);
        _changeModeOnGO.SetActiveSafe(IsChangeMode);
        _backButton.SetActiveSafe(IsChangeMode || HasOtherCity);
        // True sorts above false in descending order, so default civilizations lead and the first
        // row is the one that selection mode opens on.
        var rows = DataContext
            .Tables.CivilizationBasic.DataList.Where(static row => row.IsSelectable)
            .OrderByDescending(static row => row.IsDefault)
            .ThenBy(static row => row.SortOrder)
            .ToList();
        // The items must exist before the first Choose, because it sets the highlight on them.
        _civilizationItems.AddOrUpdateItems<UICivilizationListItem>(rows.Count, (index, item) => item.SetData(rows[index], Choose));
        // The present civilization comes from the whole table, not from the filtered rows. If it
        // is not selectable, it is still previewed, but no item is highlighted.
        var first = IsChangeMode ? Present : rows.FirstOrDefault();
        if (first is not null)
            Choose(first);
        _buttonSelect.OnClick.Listen(_disposables, OnConfirmButtonClicked);
        _itemUseButton.OnClick.Listen(_disposables, OnChangeUseItemButtonClicked);
        _costButton.Button.OnClick.Listen(_disposables, OnChangeUseGemButtonClicked);
        _representTooptipBtn.OnClick.Listen(_disposables, OnClickedTooltipRepresent);
        // Gaining or losing the change item swaps the item button and the gem button. Selection
        // mode hides both, so it needs no subscription.
        if (IsChangeMode)
            InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateChangeButton());
    }

    // Plays the music of the civilization's showcase commander.
    protected override void CallSceneSoundDataListener()
    {
        if (_currentCivilizationNode is { } row)
            _sceneSoundDataListener?.Invoke(new SoundDataCommander(new CommanderData(row.CommanderNode.ShowcaseId, 1)));
    }

    private void Choose(CivilizationRow row)
    {
        // Clicking the chosen row again must not rebuild the commander or restart the music and
        // the animation.
        if (row == _currentCivilizationNode)
            return;
        // Comes before any redrawing, while the previous civilization is still on screen; the
        // first choice has none to keep.
        if (_currentCivilizationNode is not null)
            UISceneManager.Instance.KeepPicture().Forget();
        // Set early because UpdateChangeButton and CallSceneSoundDataListener read this field
        // instead of taking the row.
        _currentCivilizationNode = row;
        _civilizationItems.ForEach<UICivilizationListItem>(item => item.SetSelected(item.DataNode == row));
        _txtmName.SetTextSafe(NameOf(row));
        _txtmDescription.SetTextSafe(StringTable.GetCivilizationDescString(row.Id.ToString()));
        _imgCivilizationIcon.Sprite = _emblem.Get(row.Icon, Use);
        _previewImgCiviliztion.Sprite = _town.Get(row.VillageImgPath, Use);
        _imgBackground.Sprite = _sky.Get(row.BgImage, Use);
        ShowCommanders(row.CommanderNode);
        ShowBuffs(row);
        UpdateChangeButton();
        CallSceneSoundDataListener();
        _showsAnother?.Play();
    }

    private void ShowCommanders(DataCenter.CivilizationBasic.CommanderNode commanders)
    {
        // The portrait must receive its commander first, since the two labels below take their
        // texts from it.
        _uiCommanderPortrait.SetDataByCommander(new CommanderData(commanders.StarterId, 1), useWallStay: true).Apply();
        _txtmStartingCommanderName.SetTextSafe(_uiCommanderPortrait.StuffName);
        _txtmStartingCommanderSubName.SetTextSafe(_uiCommanderPortrait.SubName);
        // Each choice makes a new model under the same root, so the previous one is removed first
        // or both would stand there.
        _showcase.OrNull()?.Owner.Destroy();
        _showcase = Commander3D.Make(DataContext.Tables.CommanderBasic.GetDataNode(commanders.ShowcaseId), _showcaseRoot);
        _showcase?.Breathe();
    }

    private void ShowBuffs(CivilizationRow chosen)
    {
        // With A present and B chosen in change mode, A's bonus stands beside B's. Choosing A
        // again hides the second block, shows the hint and puts A under the general title.
        var isProposal = IsChangeMode && chosen != Present;
        _proBuff.SetActiveSafe(isProposal);
        _compareHint.SetActiveSafe(IsChangeMode && !isProposal);
        if (isProposal && Present is { } present)
        {
            _preBuff.SetData(NameOf(present), present);
            _proBuff.SetData(NameOf(chosen), chosen);
        }
        else
            _preBuff.SetData(StringTable.GetUIString("CivilizationBuffTitle"), chosen);
    }

    private void UpdateChangeButton()
    {
        // At most one of the two buttons shows: the item button if the player holds the item,
        // otherwise the gem button if a price exists. In selection mode, or with the present
        // civilization chosen, neither does.
        var canChange = IsChangeMode && _currentCivilizationNode != Present;
        var hasItem = canChange && InventoryManager.Instance.GetItemHaveAmount(ChangeItem) > 0;
        _itemUseButton.SetActiveSafe(hasItem);
        _txtmCount.SetTextSafe(StringUtil.FormatUI("X_Number", 1));
        _costButton.SetActiveSafe(canChange && !hasItem && Price is not null);
        if (canChange && Price is { } price)
            _costButton.SetCost(new UIStuffIcon.DataParam(price));
    }

    private void OnConfirmButtonClicked() => Confirm().Forget();

    private async Task Confirm()
    {
        // The pattern also copies the row into a local, so a different choice during the wait does
        // not alter what is sent.
        if (_created || _currentCivilizationNode is not { } chosen)
            return;
        _created = true;
        BWKelvarManager.Instance.Kelvar.SendFunnel("World_Select");
        // The prologue replaces this screen. If it could not be shown, the screen stays open and the player can try again.
        try
        {
            await MyCharacterContextManager.TellPrologue(chosen.Id);
        }
        finally
        {
            // Runs after success and after an exception alike; the exception still leaves this
            // method.
            _created = false;
        }
    }

    private void OnChangeUseItemButtonClicked() =>
        UICivilizationChangeInfoPopup.Open(_currentCivilizationNode!, InventoryManager.Instance.GetItemObjectIdTypeById(ChangeItem));

    /// <summary>
    /// Relies on UpdateChangeButton, which shows this button only when there is a price.
    /// </summary>
    private void OnChangeUseGemButtonClicked() => UICivilizationChangeInfoPopup.Open(_currentCivilizationNode!, Price!.StuffAmount);

    private void OnClickedTooltipRepresent() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_CivilizationRepresentInfo",
            _representTooptipBtn.Owner,
            static tooltip => tooltip.SetText(StringTable.GetUIString("CivilizationRepresentInfo"))
        );

    private static string? NameOf(CivilizationRow row) => StringTable.GetCivilizationNameString(row.Id.ToString());
}
