namespace Verdanth;

public enum ORVEKSystemErrorType
{
    ExceptionError,
    LogError,
}

public enum AlertDialogOption
{
    None,
    OnlyTextCopy,
    TextCopyWithToast,
}

/// <summary>
/// Dialogs and notices of the operating system. A desktop has none that suit a game, so they are only written to the log.
/// </summary>
public sealed class ORVEKSystemUtility : VanillaSingleton<ORVEKSystemUtility>
{
    public void ShowAlertDialog(ORVEKSystemErrorType type, string message, AlertDialogOption option, string buttonText) =>
        Log.Info($"{type}: {message}");

    [Listed]
    public void ShowToast(string title, float duration) => Log.Info(title);

    [Listed]
    public void CopyToCipboard(string text) => Device.Clipboard = text;
}

/// <summary>Settings for notices that the operating system shows.</summary>
public sealed class ORVEKSystemUtilityProjectSettingAsset : AssetSingleton<ORVEKSystemUtilityProjectSettingAsset>
{
    private bool m_Enable;
    private float m_ToastDuration;
    private string m_CopiedClipboardText = "";

    /// <summary>Whether the operating system's notices are on: at first as `m_Enable` says.</summary>
    public bool Enable { get; private set; }

    [Listed]
    public float ToastDuration => m_ToastDuration;

    [Listed]
    public string CopiedClipboardText => m_CopiedClipboardText;

    public void SetEnable(bool enable) => Enable = enable;

    protected override void OnInitialize() => Enable = m_Enable;
}
