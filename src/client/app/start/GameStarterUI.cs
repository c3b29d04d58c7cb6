using DataCenter;
using Engine;

namespace Verdanth;

/// Tells which step of the start runs, and what to do when one has failed.
public sealed class GameStarterUI : Component
{
    private Label? _text, _textException, _buttonText;
    private StartButton? _button;

    protected override void OnCreated()
    {
        _button?.Clicked.Listen(Life, OnClickButton);
        GameStarter.CurrentStep.Subscribe(Life, UpdateStep);
        GameStarter.ThrewException.Subscribe(Life, ShowError);
    }

    /// In the player's language where there is a text for the step, else by its name.
    public void UpdateStep(IGameStartStep? step)
    {
        if (step is null || _text is null) return;
        var name = GameStarter.NameOf(step);
        _text.Text = TextOf($"Start_{name}") ?? name;
    }

    public void OnClickButton()
    {
        ShowError(null);
        GameStarter.ResumeOnError();
    }

    // Without any texts, the template's own tells that something is wrong.
    private void ShowError(Exception? error)
    {
        var failed = error is not null;
        if (_button is not null) _button.Owner.Active = failed;
        if (_textException is not null) _textException.Owner.Active = failed;
        if (!failed || GameStarter.CurrentStep.CurrentValue is not { } step) return;
        Show(_textException, TextOf($"StartFailed_{GameStarter.NameOf(step)}") ?? TextOf("StartFailed"));
        Show(_buttonText, TextOf("Start_TryAgain"));

        static void Show(Label? label, string? text)
        {
            if (label is not null && text is not null) label.Text = text;
        }
    }

    private static string? TextOf(string id) => DataManager.IsCreated && DataManager.Instance?.StringBuiltInUI is not null ? StringTable.GetBuiltInUIString(id) : null;
}
