namespace ClientNetwork;

/// <summary>Whether a login has ended, and how.</summary>
public sealed class ConnectionResult
{
    public enum EState
    {
        None,
        Connecting,
        Ended,
    }

    public EState State { get; private set; }
    public bool Success { get; private set; }

    /// <summary>True when the player has already been told why the login failed.</summary>
    public bool Handled { get; private set; }

    internal void StartConnect() => (State, Success, Handled) = (EState.Connecting, false, false);

    internal void SetSuccess()
    {
        if (State == EState.Connecting)
            (State, Success) = (EState.Ended, true);
    }

    internal void SetFail(bool handled)
    {
        if (State == EState.Connecting)
            (State, Handled) = (EState.Ended, handled);
    }
}
