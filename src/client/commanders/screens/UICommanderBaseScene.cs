using R3;
using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>
/// The base of all commander screens: they share a stage, whose view moves when one screen opens another, and play the commander's music.
/// </summary>
public abstract class UICommanderBaseScene : UIScene
{
    private const string MainScene = "CommanderScene";

    private AlphaGroup? _fade;
    private SceneObject? _inputBlock;
    private UICommanderCard? _card;
    private bool _outUI;

    /// <summary>The kind of this screen, which decides how the stage is shown. With `None`, the stage is shown as for `Main`.</summary>
    public UIType UIType;

    /// <summary>The commander who is shown. Without `SetCommanderData` before it opens, the screen picks one.</summary>
    public CommanderData Commander { get; private set; } = null!;

    protected CommanderScene3DFullBehaviour? Stage { get; private set; }

    /// <summary>True while a request or an effect is under way. Until its end the screen takes no taps and can't be left.</summary>
    protected bool IsBusy { get; set; }

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => (MainScene, HandOver);

    /// <summary>Sets the commander to show. Call this before the screen opens.</summary>
    public void SetCommanderData(CommanderData commander) => Commander = commander;

    public override bool CanInput() => !_outUI && !IsBusy && !IsClosingOrClosed && !UISceneManager.Instance.IsSceneChanging;

    public override void Back()
    {
        if (!CanInput())
            return;
        if (UIType is UIType.None or UIType.Main)
            base.Back();
        else
            OpenCommanderScene(UIType.Main, MainScene);
    }

    public override CommanderData? GetTutorialCommander() => Commander;

    protected static void ShowGodPowerToast(long gained)
    {
        if (gained != 0 && !IsExiting)
            UIToastManager.Instance.ShowToastFormat("CommanderLevelUp_LevelUp", gained.ToThousandSeperated());
    }

    protected static EUIButtonState NormalIf(bool condition) => condition ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Stage = UISceneManager.Instance.CurrentScene?.SceneBehaviour as CommanderScene3DFullBehaviour;
        ShowCommander(Commander ?? GetFirstCommander());
        ShowOwnView();
        CommanderManager.Instance.OnUpdateCommander.Listen(_disposables, OnAnyCommanderChanged);
        CommanderManager.Instance.OnAddCommander.Listen(_disposables, OnAnyCommanderChanged);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => OnOwnedChanged());
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => OnOwnedChanged()).EndWith(_disposables);
    }

    protected override void CallSceneSoundDataListener()
    {
        if (Commander is not null)
            _sceneSoundDataListener?.Invoke(new SoundDataCommander(Commander));
    }

    protected virtual CommanderData GetFirstCommander() =>
        CommanderManager.Instance.CommanderList.Concat(CommanderManager.Instance.UnsummonedCommanderList).ElementAt(0);

    /// <summary>Draws everything that the screen shows about its commander.</summary>
    protected abstract void UpdateProperty();

    protected virtual void OnUpdateCommander() => UpdateProperty();

    /// <summary>Called when the player has more or less of an item or a currency.</summary>
    protected virtual void OnOwnedChanged() { }

    protected void ShowCommander(CommanderData commander)
    {
        Commander = commander;
        Stage?.SetCommander(commander.DataNode, commander.IsAwakening);
        _card?.SetData(commander);
        UpdateProperty();
        CallSceneSoundDataListener();
    }

    /// <summary>Runs the action when the button is tapped, unless the screen takes no taps at that time.</summary>
    protected void OnTap(UIORVEKButton? button, Action action) =>
        button?.OnClick.Listen(
            _subscriptions,
            () =>
            {
                if (CanInput())
                    action();
            }
        );

    /// <summary>Runs `work`. The screen is busy until that has ended, even if it fails.</summary>
    protected void RunBusy(Func<CancellationToken, Task> work) =>
        _disposables.Run(async token =>
        {
            IsBusy = true;
            try
            {
                await work(token);
            }
            finally
            {
                IsBusy = false;
            }
        });

    /// <summary>
    /// Fades this screen out while the stage's view moves to that of the next screen. Then that screen opens with the same commander.
    /// </summary>
    protected void OpenCommanderScene(UIType type, [RowOf("Scene")] string id) => _disposables.Run(token => Leave(type, id, token));

    protected void HandOver(UIBase next) => (next as UICommanderBaseScene)?.SetCommanderData(Commander);

    private async Task Leave(UIType type, string id, CancellationToken token)
    {
        SetOut(true);
        await CommanderScene3DFullBehaviour.Preload(Commander.DataNode, type, _disposables);
        Stage?.ReTurn();
        Stage?.BlendingBackground(type);
        if (type == UIType.Main)
            Stage?.CommanderInstance?.Reset();
        else
            Stage?.CommanderInstance?.Clear_Scene();

        var zoom = CommanderSceneSetting.Instance.Zooms.Get(UIType) ?? new ZoomInfo();
        var flight = Stage?.ZoomScene(type, zoom.Curve) ?? Task.CompletedTask;
        await Tween.Float(_disposables, static () => 0, gone => ShowGone(gone, zoom.Scale), 1, zoom.Time).Ended;
        await flight;
        token.ThrowIfCancellationRequested();
        try
        {
            await UISceneManager.Instance.OpenScene(id, HandOver).WaitAsync(token);
        }
        finally
        {
            // The next screen has failed to open, so this one comes back.
            if (!token.IsCancellationRequested && !IsExiting)
            {
                SetOut(false);
                ShowGone(0, 1);
                ShowOwnView();
            }
        }
    }

    private void SetOut(bool isOut)
    {
        _outUI = isOut;
        _inputBlock.SetActiveSafe(isOut);
    }

    // Fades and scales this screen while it closes: `gone` runs from 0 (fully shown) to 1 (gone). The commanders' main screen doesn't fade,
    // but stays visible until the next one opens.
    private void ShowGone(float gone, float scale)
    {
        Owner.LocalScale = new System.Numerics.Vector3(float.Lerp(1, scale, gone));
        _fade?.Alpha = UIType == UIType.Main ? 1 : 1 - gone;
    }

    private void ShowOwnView()
    {
        var view = UIType == UIType.None ? UIType.Main : UIType;
        Stage?.ZoomScene(view).Forget();
        Stage?.BlendingBackground(view);
    }

    private void OnAnyCommanderChanged(CommanderData changed)
    {
        if (changed != Commander)
            return;
        Stage?.SetCommander(changed.DataNode, changed.IsAwakening);
        OnUpdateCommander();
    }
}
