namespace Verdanth;

/// <summary>A chest that is shut, waits to be opened, or is open.</summary>
public sealed class UIShopChest : UIWidget
{
    public enum ELook
    {
        Shut,
        Ready,
        Open,
    }

    private const double OpeningSeconds = 1.4;

    [Required]
    public UIORVEKButton Button;

    [Required]
    private UIWidgetBaseSwitcher _looks;

    /// <summary>True while the chest is being opened. `SetState` does nothing during that time.</summary>
    public bool IsOpening { get; private set; }

    public void SetState(ELook look)
    {
        if (!IsOpening)
            _looks.SetActiveWidgets(look.ToString());
    }

    /// <summary>
    /// Plays the chest's opening. The task ends when the opening is over, and takes as long if the window is closed meanwhile, so that the
    /// caller can always go on.
    /// </summary>
    public async Task PlayOpening()
    {
        if (!IsDead)
            _looks.SetActiveWidgets("Opening");
        IsOpening = true;
        SoundEventContainer.Play("quest_chest");
        await Wait.Seconds(OpeningSeconds, GameStarter.CancellationTokenOnGameExit);
        IsOpening = false;
        if (!IsDead)
            SetState(ELook.Open);
    }
}
