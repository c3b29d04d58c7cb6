using DataCenter;

namespace Verdanth;

/// <summary>Shows which step of the start runs, and a button to try again when a step has failed.</summary>
public sealed class GameStarterUI : Component
{
    private Label? _text,
        _textException;
    private SceneObject? _exceptionPanel;
    private UIORVEKButton? _button;

    protected override void OnCreated()
    {
        _button?.OnClick.Listen(Life, OnClickButton);
        GameStarter.CurrentStep.Subscribe(Life, UpdateStep);
        GameStarter.ThrewException.Subscribe(Life, ShowError);
    }

    /// <summary>
    /// Shows the step's text in the player's language, or the step's name if it has no text. Shows nothing while the language is unknown.
    /// </summary>
    public void UpdateStep(IGameStartStep? step)
    {
        if (step is null || _text is null || DataManager.ForLoadCachedISOLanguage is null)
            return;
        var name = GameStarter.NameOf(step);
        _text.Text = TextOf($"Start_{name}") ?? name;
    }

    public void OnClickButton()
    {
        ShowError(null);
        GameStarter.ResumeOnError();
    }

    // If no texts are loaded, those of the template stay.
    private void ShowError(Exception? error)
    {
        var failed = error is not null;
        _button.SetActiveSafe(failed);
        _exceptionPanel.SetActiveSafe(failed);
        if (!failed || GameStarter.CurrentStep.CurrentValue is not { } step)
            return;
        if (_textException is not null && (TextOf($"StartFailed_{GameStarter.NameOf(step)}") ?? TextOf("StartFailed")) is { } text)
            _textException.Text = text;
        if (_button is not null && TextOf("Start_TryAgain") is { } again)
            _button.Text = again;
    }

    private static string? TextOf(string id) =>
        DataManager.IsCreated && DataManager.Instance.StringBuiltInUI is not null ? StringTable.GetBuiltInUIString(id) : null;
}
