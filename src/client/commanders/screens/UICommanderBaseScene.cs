using Engine;
using R3;
using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>What all commander screens share: the stage behind them, the flight from one's view to the next, and the commander's music.</summary>
public abstract class UICommanderBaseScene : UIScene
{
    private const string MainScene = "CommanderScene";

    private AlphaGroup? _fade;
    private SceneObject? _inputBlock;
    private UICommanderCard? _card;
    private bool _outUI;

    /// <summary>`None` leaves the view of the stage as it is.</summary>
    public UIType UIType;

    /// <summary>The one who is shown. A screen that was handed nobody picks one as it opens.</summary>
    public CommanderData Commander { get; private set; } = null!;

    protected CommanderScene3DFullBehaviour? Stage { get; private set; }

    /// <summary>A request or an effect is under way: until its end the screen takes no taps and cannot be left.</summary>
    protected bool IsBusy { get; set; }

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => (MainScene, HandOver);

    /// <summary>Before the screen opens.</summary>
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

    /// <summary>Draws all that the screen says of its commander.</summary>
    protected abstract void UpdateProperty();

    protected virtual void OnUpdateCommander() => UpdateProperty();

    /// <summary>The player has more or less of an item or a currency.</summary>
    protected virtual void OnOwnedChanged() { }

    protected void ShowCommander(CommanderData commander)
    {
        Commander = commander;
        Stage?.SetCommander(commander.DataNode, commander.IsAwakening);
        _card?.SetData(commander);
        UpdateProperty();
        CallSceneSoundDataListener();
    }

    /// <summary>The action runs at a tap that the screen may take.</summary>
    protected void OnTap(UIORVEKButton? button, Action action) =>
        button?.OnClick.Listen(
            _subscriptions,
            () =>
            {
                if (CanInput())
                    action();
            }
        );

    /// <summary>The screen is busy until the work has ended, however it ends.</summary>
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

    /// <summary>This screen makes room while the view flies to that of another, which then opens with the same commander.</summary>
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
            // The other screen has not come.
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

    // The main screen stays in sight until the next one is there.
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
