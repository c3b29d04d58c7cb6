namespace Verdanth;

/// <summary>What follows when the running game has been torn down.</summary>
public enum EFlushMode
{
    Restart,
    Reconnect,
    Quit,
}
