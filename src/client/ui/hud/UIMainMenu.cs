using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The bar of buttons that lead to the big screens. The player can fold it up; it stays as it was left.</summary>
public sealed class UIMainMenu : UIBase
{
    private const string OpenAnimation = "HudMenuOpen";
    private const string CloseAnimation = "HudMenuClose";

    private bool _playingMainMenuAnim;
    private bool _openMenu = true;
    private UIORVEKButton? _mainMenuButton;

    // Says that something waits behind the folded menu.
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

    // They stand in one row, which leaves no gap for those that are hidden.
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

    /// <summary>The worlds that can be visited; nothing while none is known.</summary>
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

    /// <summary>For a script: puts the buttons of these contents into the places from the corner on. Otherwise each has its own.</summary>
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
        _mainMenuButton
            .OnClickAddListenerSafe(() =>
            {
                if (!_playingMainMenuAnim)
                    OpenMenu = !_openMenu;
            })
            .EndWith(Life);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // The buttons that take its place come in flight too.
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

    // They step aside for the buttons of a selected building, which may lie where they stand.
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
        button
            .OnClickAddListenerSafe(() =>
            {
                if (contents is { } type)
                    Contents.DelReddot(type);
                clicked();
            })
            .EndWith(Life);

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
