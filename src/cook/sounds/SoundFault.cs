namespace Cook.Sounds;

/// <summary>What is wrong with a sound's description, and where.</summary>
public sealed class SoundFault(int line, int column, string cause) : Exception(cause)
{
    public int Line => line;
    public int Column => column;
}
