using System.Runtime.ExceptionServices;

namespace Verdanth;

/// <summary>
/// Changes from one full-screen interface to another. The new one is created before the old one closes, and touches are blocked meanwhile.
/// </summary>
public sealed class UISceneChangeStep
{
    /// <summary>The step that has just been done. The numbers do not give the order of the steps.</summary>
    public enum EStep
    {
        Start = 0,
        BlockedInput = 1,
        OpenedAdditiveScene = 2,
        OpenedUIScene = 3,
        ClosePopup = 4,
        CameraChange = 5,
        CloseConstruct = 6,
        DeselectAll = 7,
        SetFloatingsEnable = 8,
        ClosedUIScene = 9,
        ClosedAdditiveScene = 10,
        ReleasedInput = 11,
        Completed = 12,
    }

    private readonly ORVEKScene _openScene;
    private readonly ORVEKScene? _closeScene;
    private readonly Action<UIBase>? _beforeInitialize;
    private readonly Action<EStep> _report;

    internal UISceneChangeStep(ORVEKScene openScene, ORVEKScene? closeScene, Action<UIBase>? beforeInitialize, Action<EStep> report)
    {
        (_openScene, _closeScene, _beforeInitialize, _report) = (openScene, closeScene, beforeInitialize, report);
        openScene.IsReady = false;
        if (closeScene is null)
            return;
        closeScene.IsReady = false;
        if (openScene.SharesAdditiveScene(closeScene))
            (openScene.SceneBehaviour, openScene.EngineScene) = (closeScene.SceneBehaviour, closeScene.EngineScene);
    }

    private bool SharesAdditiveScene => _closeScene is not null && _openScene.SharesAdditiveScene(_closeScene);

    /// <summary>Makes the change. Throws when the new interface cannot be created; the old one then stays open.</summary>
    internal async Task Run(CancellationToken exit)
    {
        _report(EStep.Start);
        using (UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, $"{_openScene.Node.Id} opens"))
        {
            _report(EStep.BlockedInput);
            if (!string.IsNullOrEmpty(_openScene.Node.AdditiveScene) && !SharesAdditiveScene)
            {
                (_openScene.SceneBehaviour, _openScene.EngineScene) = await OpenAddiviteScene<ORVEKSceneBehaviour>(
                    _openScene.Node.AdditiveScene
                );
                exit.ThrowIfCancellationRequested();
                _report(EStep.OpenedAdditiveScene);
            }
            try
            {
                await OpenSceneUI(exit);
            }
            catch (Exception) when (_openScene.EngineScene is not null && !SharesAdditiveScene)
            {
                CloseAdditiveScene(_openScene.EngineScene, _openScene.SceneBehaviour);
                (_openScene.SceneBehaviour, _openScene.EngineScene) = (null, null);
                throw;
            }
            exit.ThrowIfCancellationRequested();
            if (_closeScene?.UIScene is { } closing)
            {
                // Watches the state, since an interface that was closing already raises no further event.
                await Wait.Until(() => !closing.IsAlive() || closing.State == UIBase.EState.Closed, exit);
                _closeScene.UIScene = null;
                _report(EStep.ClosedUIScene);
            }
            if (_closeScene is { EngineScene: not null } && !SharesAdditiveScene)
            {
                CloseAdditiveScene(_closeScene.EngineScene, _closeScene.SceneBehaviour);
                _report(EStep.ClosedAdditiveScene);
            }
            if (_closeScene is not null)
                (_closeScene.SceneBehaviour, _closeScene.EngineScene) = (null, null);
        }
        _report(EStep.ReleasedInput);
        _openScene.IsReady = true;
        _report(EStep.Completed);
    }

    /// <summary>
    /// Loads a scene beside the others and finds the `T` on one of its root objects. Both are null when there is no such scene.
    /// </summary>
    public static async Task<(T? Behaviour, LoadedScene? Scene)> OpenAddiviteScene<T>(string sceneName)
        where T : ORVEKSceneBehaviour
    {
        if (await Runtime.Current.Scenes.LoadScene(sceneName, additive: true) is not { } scene)
            return default;
        var behaviour = scene.Roots.Select(static root => root.Find<T>()).FirstOrDefault(static found => found is not null);
        if (behaviour is null)
            Log.Error($"No root of the scene {sceneName} has a {typeof(T).Name}");
        behaviour?.OnOpened(scene);
        return (behaviour, scene);
    }

    public static void CloseAdditiveScene(LoadedScene scene, ORVEKSceneBehaviour? behaviour)
    {
        behaviour.OrNull()?.OnClosed();
        Runtime.Current.Scenes.Unload(scene);
    }

    // Creates the new interface. Before it is filled and shown, `Arrive` sets the camera for it and closes the old interface's popups.
    private async Task OpenSceneUI(CancellationToken exit)
    {
        var manager = UIManager.Instance;
        Exception? fault = null;
        var template = Assets.Prepare<Template>(_openScene.Node.Asset);
        await manager.CreateAsync(template, manager.RootCanvas.Owner, _beforeInitialize, active: true, Arrive);
        if (fault is not null)
            ExceptionDispatchInfo.Throw(fault);

        void Arrive(SceneObject? created)
        {
            try
            {
                // The game may have been torn down while the interface was loading.
                if (GameStarter.GameWillExit || exit.IsCancellationRequested)
                    throw new OperationCanceledException();
                if (created is null)
                    throw new InvalidOperationException($"The interface {_openScene.Node.Asset} cannot be opened");
                _openScene.UIScene = created.Find<UIScene>();
                _openScene.UIScene?.Initialize(_openScene.Node);
                GameStarter.ExtraContextData.LastOpendSceneUIId = _openScene.Node.Id;
                UISceneManager.Instance.OnSceneOpened(_openScene);
                _report(EStep.OpenedUIScene);
                SwitchOver(manager);
            }
            catch (Exception e)
            {
                fault = e;
            }
        }
    }

    private void SwitchOver(UIManager manager)
    {
        if (_openScene.Node.IsFullScreen)
            CameraManager.Instance.EnterFullScreenUIMode();
        else
            CameraManager.Instance.EnterFieldMode();
        _report(EStep.CameraChange);
        var construction = ConstructionManager.Instance;
        construction.OnBuildCancelBtnClicked();
        _report(EStep.CloseConstruct);
        manager.SceneChangeClosePopup();
        _report(EStep.ClosePopup);
        construction.Tiler?.UnselectBuilding();
        _report(EStep.DeselectAll);
        manager.SetEnableFloatings(_openScene.Node.UseFloatings);
        _report(EStep.SetFloatingsEnable);
        _closeScene?.UIScene.OrNull()?.Close();
    }
}
