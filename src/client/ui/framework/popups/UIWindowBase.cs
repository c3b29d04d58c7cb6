using Engine;

namespace Verdanth;

/// <summary>
/// What the windows of the game and those before it have in common: a title, a text, a close button and up to three others.
/// </summary>
public abstract class UIWindowBase : UIBase
{
    /// <summary>One of the buttons that the window's row speaks of.</summary>
    [Inline]
    public sealed class ButtonInfo
    {
        public UIORVEKButton? Button;

        /// <summary>The button's own text unless given.</summary>
        public Label? Text;
        public Action? Action;

        internal void SetText(string? text)
        {
            if (Text is not null)
                Text.SetTextSafe(text);
            else if (Button.IsAlive())
                Button.Text = text ?? "";
        }
    }

    protected UIORVEKButton? _closeBtn,
        _noBtn;
    protected Label? _titleText,
        _descText;
    protected ButtonInfo? _button1,
        _button2,
        _button3;

    /// <summary>
    /// Stand for the texts of the row when they are not empty. Set them before the window has its row: in the opener's action.
    /// </summary>
    public string OverrideTitle = "",
        OverrideDesc = "";

    /// <summary>What messages should not cover.</summary>
    internal IEnumerable<SceneObject> KeptFree => _titleText.OrNull() is { } title ? [title.Owner] : [];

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
