using DataCenter;

namespace Verdanth;

/// <summary>The main screen's button that opens the pass. It appears when a season runs and the temple is high enough.</summary>
public sealed class UIHUDBattlePassButton : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, static () => OnBattlePassClicked().Forget());
        BattlePassManager.Instance.OnUpdateBattlePass.Listen(_disposables, static _ => Unlock());
        MyCharacterContextManager.Instance.OnMyTempleInitialized.Listen(_disposables, static _ => Unlock());
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, static _ => Unlock());
    }

    private static void Unlock() => ContentsManager.Instance.UnlockContent(EContentsType.SpeedPass);

    private static async Task OnBattlePassClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.SpeedPass);
        if (await BattlePassManager.Instance.Sync())
            _ = UISceneManager.Instance.OpenScene("BattlePass");
    }
}
