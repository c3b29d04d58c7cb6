using System.Numerics;

namespace Verdanth;

/// <summary>
/// The base of all popups, including those that are built into the program: a title, a text, a close button and up to three others.
/// </summary>
public abstract class UIWindowBase : UIBase
{
    /// <summary>One of the three buttons that the table of popups can set for the window.</summary>
    [Inline]
    public sealed class ButtonInfo
    {
        public UIORVEKButton? Button;

        /// <summary>The label for the button's text. Null when the button has its own.</summary>
        public Label? Text;
        public Action? Action;

        internal void SetText(string? text)
        {
            if (Text is not null)
                Text.SetTextSafe(text);
            else if (Button.IsAlive())
                Button.Text = text;
        }
    }

    // The height of the ornament above the frame, in canvas units.
    private const float CrestHeight = 20;

    private const double MoveSeconds = 0.18;

    private readonly TweenSlot _moving = new();

    /// <summary>The window without the shade behind it. Null for a window that fills the screen.</summary>
    protected SceneObject? _frame;
    private Vector2? _usualPlace;

    protected UIORVEKButton? _closeBtn,
        _noBtn;
    protected Label? _titleText,
        _descText;
    protected ButtonInfo? _button1,
        _button2,
        _button3;

    /// <summary>
    /// Replace the title and the text that the table of popups has for the window, unless empty. Set them in the action that
    /// `OpenPopupAsync` takes.
    /// </summary>
    public string OverrideTitle = "",
        OverrideDesc = "";

    /// <summary>The title, which messages must not cover; null when the window has none.</summary>
    internal SceneObject? KeptFree => _titleText.OrNull()?.Owner;

    internal bool HasFrame => _frame.IsAlive();

    /// <summary>
    /// The height of the frame's lower edge above the screen's, in canvas units. Half the screen's height for a window without a frame.
    /// </summary>
    internal float Foot =>
        _frame.OrNull() is { } frame
            ? frame.MakeRect().OnScreen.Y / UIManager.Instance.RootCanvas.Scale
            : UIManager.Instance.ScreenSize.Y / 2;

    /// <summary>
    /// Keeps a strip free at the screen's lower edge until the window closes, `strip` canvas units high: the window moves up, and shrinks
    /// if it must.
    /// </summary>
    internal void StandAbove(float strip)
    {
        if (_frame.OrNull() is not { } frame)
            return;
        var rect = frame.MakeRect();
        var usual = _usualPlace ??= rect.Offset;
        var screen = UIManager.Instance.ScreenSize.Y;
        var scale = Math.Min(1, (screen - strip - CrestHeight) / rect.Height);
        var foot = (screen - rect.Height * scale) / 2 + usual.Y;
        var (scaleBefore, placeBefore) = (frame.LocalScale.X, rect.Offset);
        var place = usual + new Vector2(0, Math.Max(0, strip - foot));
        _moving.Start(() => Tween.Float(Life, static () => 0, Move, 1, MoveSeconds).Ease(Ease.OutCubic));

        void Move(float part)
        {
            rect.Offset = Vector2.Lerp(placeBefore, place, part);
            frame.LocalScale = new Vector3(new Vector2(float.Lerp(scaleBefore, scale, part)), 1);
        }
    }

    // Moves the window back after its closing animation, so that it fades where it stands.
    protected override void HandleCloseComplete()
    {
        base.HandleCloseComplete();
        _moving.Kill();
        if (_usualPlace is { } usual && _frame.OrNull() is { } frame)
            (frame.MakeRect().Offset, frame.LocalScale) = (usual, Vector3.One);
        _usualPlace = null;
    }

    /// <summary>Returns the close button if `button` does no more than close the window, else null.</summary>
    internal UIORVEKButton? FindWayOutLike(UIORVEKButton button) =>
        Array.Exists(Buttons, one => one?.Button == button && one.Action is null) ? _closeBtn : null;

    private protected ButtonInfo?[] Buttons => [_button1, _button2, _button3];

    public virtual void OnButton1Clicked() => OnButtonClicked(_button1);

    public virtual void OnButton2Clicked() => OnButtonClicked(_button2);

    public virtual void OnButton3Clicked() => OnButtonClicked(_button3);

    public virtual void OnCloseClicked() => Close();

    private protected void Initialize(string? title, string? desc, bool isCloseButton)
    {
        _titleText.SetTextSafe(OverrideTitle.Length > 0 ? OverrideTitle : title);
        _descText.SetTextSafe(OverrideDesc.Length > 0 ? OverrideDesc : desc);
        _closeBtn.SetActiveSafe(isCloseButton);
    }

    private protected void SetActions(params ReadOnlySpan<Action?> actions)
    {
        for (var i = 0; i < actions.Length; i++)
            if (Buttons[i] is { } button)
                button.Action = actions[i];
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _closeBtn.OrNull()?.OnClick.Listen(_subscriptions, OnCloseClicked);
        _noBtn.OrNull()?.OnClick.Listen(_subscriptions, () => Close());
        _button1?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton1Clicked);
        _button2?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton2Clicked);
        _button3?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton3Clicked);
    }

    private void OnButtonClicked(ButtonInfo? button)
    {
        if (IsClosingOrClosed)
            return;
        if (button?.Action is { } action)
            Guard(action);
        Close();
    }
}
