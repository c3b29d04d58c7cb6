namespace Cook.Sounds;

/// What is wrong with a sound's description, and where.
public sealed class SoundFault(int line, int column, string cause) : Exception(cause)
{
    public int Line => line;
    public int Column => column;
}
