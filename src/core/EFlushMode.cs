namespace Verdanth;

/// <summary>What a teardown of the game leads to.</summary>
public enum EFlushMode
{
    Restart,
    Reconnect,
    Quit,
}
