using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The bar of buttons that lead to the big screens. The player can fold it up, and it stays so when the main screen opens again.
/// </summary>
public sealed class UIMainMenu : UIBase
{
    private const string OpenAnimation = "HudMenuOpen";
    private const string CloseAnimation = "HudMenuClose";

    private bool _playingMainMenuAnim;
    private bool _openMenu = true;
    private UIORVEKButton? _mainMenuButton;

    // Holds the folded menu's badge, which counts what waits for the player behind it.
    private SceneObject? _mainMenuReddot;

    private UIORVEKButton? _btnInventory,
        _btnCommander,
        _btnAlliance,
        _btnMail,
        _btnDeplay,
        _btnWorldVisit,
        _btnRally,
        _btnAllySupport;
    private ButtonContentsLockHandler? _adventure;
    private AlphaGroup? _canvasGroupWorldVisit;

    // The buttons by the part of the game that they open. They stand in one row, without gaps for hidden ones.
    private Map<EContentsType, SceneObject> _contentsButtons = [];

    private static ContentsManager Contents => ContentsManager.Instance;

    public bool OpenMenu
    {
        get => _openMenu;
        set
        {
            _openMenu = value;
            UIManager.Instance.IsOpenedHudMainMenu = value;
            PlayOpenMenu().Forget();
        }
    }

    /// <summary>Opens the list of worlds that can be visited. Does nothing when the server sends no list.</summary>
    public static async Task OpenWorldList()
    {
        if (await SocialServerManager.Instance.UpdateServerList())
            Scene("WorldInfoScene");
    }

    public void HamburgerMenu(bool open)
    {
        if (open != _openMenu)
            OpenMenu = open;
    }

    /// <summary>
    /// Moves the buttons of these contents to the end of the row, the first one into the corner. Only scripts call this; otherwise each
    /// button has its own place.
    /// </summary>
    public void SetBottomRightContents(IReadOnlyList<EContentsType> contents)
    {
        var place = _contentsButtons.Count - 1;
        foreach (var type in contents.Distinct())
        {
            if (_contentsButtons.Get(type) is not { } button)
                continue;
            button.SiblingIndex = place;
            place--;
        }
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        Bind(_btnInventory, EContentsType.Inventory, static () => Popup("UIInventory"));
        Bind(_btnAlliance, EContentsType.Alliance, OnClickedAlliance);
        Bind(_btnMail, EContentsType.Mail, static () => Popup("MailPopup"));
        Bind(_btnDeplay, EContentsType.Deploy, static () => UIDeployPopup.Open(EBuildingType.None));
        Bind(_btnCommander, EContentsType.Commander, OnClickedCommander);
        _adventure?.OnButtonClickedWhenContentsUnLocked = static _ => OnClickAdventure();
        Bind(_btnWorldVisit, EContentsType.WorldVisit, static () => OpenWorldList().Forget());
        Bind(_btnRally, null, static () => RallyManager.Instance.OpenRallyPopup().Forget());
        Bind(_btnAllySupport, null, static () => AllianceManager.Instance.SupportSystem.SupportJoin().Forget());
        _mainMenuButton?.OnClick.Listen(
            Life,
            () =>
            {
                if (!_playingMainMenuAnim)
                    OpenMenu = !_openMenu;
            }
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // The button for visiting other worlds is only shown far from the ground, and appears while the camera is still flying there.
        CameraManager.Instance.CurrentLodReactive.Subscribe(_disposables, OnLODChanged);
        OnLODChanged(CameraManager.Instance.CurrentLod);
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(
            _disposables,
            static _ =>
            {
                Contents.UnlockContent(EContentsType.WorldVisit);
                Contents.UnlockContent(EContentsType.SpeedPass);
            }
        );
        RallyManager.Instance.OnRallyCreatedOrRemoved.Listen(_disposables, ShowAllianceButtons);
        AllianceManager.Instance.SupportSystem.RegisteredSupportCount.Subscribe(_disposables, _ => ShowAllianceButtons());
        ConstructionManager.Instance.OnSelect.Subscribe(_disposables, _ => ShowAllianceButtons());
        ConstructionManager.Instance.OnUnselect.Subscribe(_disposables, _ => ShowAllianceButtons());
        ShowAllianceButtons();
        _openMenu = UIManager.Instance.IsOpenedHudMainMenu ?? _openMenu;
        PlayOpenMenu().Forget();
    }

    // Shows the buttons for rallies and help. They are hidden while a building is selected, since its own buttons may lie there.
    private void ShowAllianceButtons()
    {
        var haveRoom = ConstructionManager.Instance.Tiler is not { SelectedVillageObject: not null };
        _btnAllySupport.SetActiveSafe(haveRoom && AllianceManager.Instance.SupportSystem.RegisteredSupportCount.Value > 0);
        _btnRally.SetActiveSafe(haveRoom && RallyManager.Instance.IsExistRally);
    }

    private void OnLODChanged(ELevelOfDetail level) => _canvasGroupWorldVisit.SetActiveVisibleSafe(LODViewResource.IsFilterView(level));

    private async Task PlayOpenMenu()
    {
        _playingMainMenuAnim = true;
        try
        {
            if (_openMenu)
                _mainMenuReddot.SetActiveSafe(false);
            await PlayAnim(_openMenu ? OpenAnimation : CloseAnimation);
            _mainMenuReddot.SetActiveSafe(!_openMenu);
        }
        finally
        {
            _playingMainMenuAnim = false;
        }
    }

    private void Bind(UIORVEKButton? button, EContentsType? contents, Action clicked) =>
        button?.OnClick.Listen(
            Life,
            () =>
            {
                if (contents is { } type)
                    Contents.DelReddot(type);
                clicked();
            }
        );

    private static void OnClickAdventure()
    {
        Contents.DelReddot(EContentsType.Adventure);
        Scene("AdventureScene");
    }

    private static void OnClickedCommander()
    {
        if (CommanderManager.Instance.CommanderList.Count > 0)
            Scene("CommanderScene");
        else
            UIManager.Instance.ShowClientError("NotOwnCommander");
    }

    private static void OnClickedAlliance()
    {
        var alliance = AllianceManager.Instance;
        if (!alliance.IsJoined)
            Popup("UIAllianceStartupPopup");
        else if (alliance.IsInfoValid)
            alliance.OpenAllianceMainPopup().Forget();
        else
            UIToastManager.Instance.ShowToast("ServerError_FailedAllianceServerNotAlive");
    }

    private static void Popup(string id) => UIManager.Instance.OpenPopupAsync(id);

    private static void Scene(string id) => UISceneManager.Instance.OpenScene(id);
}
