namespace Verdanth;

/// <summary>Marks interface that stays open when a tutorial clears the screen, such as the tutorial's speech.</summary>
public interface IStaysInTutorial;

/// <summary>A full-screen interface whose parts a tutorial can hide and show.</summary>
public interface ITutorialHUD
{
    void TutorialHideAllUI();
    void TutorialDefaultUI();
    void TutorialToggleHUDUIAnchor(string anchor, bool active);
    void TutorialHudAllActive(string anchor, bool bActive);
    void TutorialHudCustomActive(string anchor, bool bActive, string[] targetObjs);
    void TutorialEnd();
}

/// <summary>Opens the tutorial's speech, and closes or hides other interface for a tutorial.</summary>
public sealed partial class UIManager
{
    private AssetRef<Template> _tutorialUIAsset;
    private UIBase? _openedTutorialUI;

    private static ITutorialHUD? TutorialHUD => UISceneManager.Instance.CurrentUIScene as ITutorialHUD;

    /// <summary>Opens the tutorial's speech, which is drawn over all windows and messages.</summary>
    public async Task<T?> CreateTutorialAsync<T>(Action<T>? onBeforeInitialize = null)
        where T : UIBase
    {
        var guide = await CreateAsync(_tutorialUIAsset.Address, TutorialCanvas.Owner, onBeforeInitialize);
        if (guide is not null)
            _openedTutorialUI = guide;
        return guide;
    }

    [Listed]
    public void CloseTutorial() => _openedTutorialUI.OrNull()?.Close();

    public void TutorialOpenedUIClose() => Close(_openedUI.FindAll(static ui => ui is not IStaysInTutorial).AsEnumerable().Reverse());

    public void TutorialHideAllUI()
    {
        TutorialOpenedUIClose();
        TutorialHUD?.TutorialHideAllUI();
    }

    public void TutorialAllClose()
    {
        TutorialOpenedUIClose();
        Close(_openedPopupUI.AsEnumerable().Reverse());
        Close(_openedLayerPopupUI.AsEnumerable().Reverse());
    }

    /// <summary>Closes the open interface of that name.</summary>
    public void TutorialCloseCustomUI(string ui)
    {
        if (ui.Length > 0)
            Close(_openedUI.FindAll(one => one.Name == ui));
    }

    /// <summary>Closes everything on the root canvas whose name contains the text.</summary>
    public void TutorialCloseHierarchyUI(string ui)
    {
        if (ui.Length > 0)
            Close(Root.Children.Where(child => child.Name.Contains(ui)).Select(child => child.Find<UIBase>()).OfType<UIBase>());
    }

    public void TutorialDefaultUI() => TutorialHUD?.TutorialDefaultUI();

    public void TutorialToggleHUDUIAnchor(string anchor, bool active) => TutorialHUD?.TutorialToggleHUDUIAnchor(anchor, active);

    public void TutorialHudAllActive(string anchor, bool bActive) => TutorialHUD?.TutorialHudAllActive(anchor, bActive);

    public void TutorialHudCustomActive(string anchor, bool bActive, string[] targetObjs) =>
        TutorialHUD?.TutorialHudCustomActive(anchor, bActive, targetObjs);

    public void TutorialEnd() => TutorialHUD?.TutorialEnd();
}
