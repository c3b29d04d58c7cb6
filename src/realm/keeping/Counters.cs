namespace Realm;

/// <summary>The last numbers that the world has given out, so that nothing new gets a number that is already in use.</summary>
[Kept]
internal sealed class Counters
{
    public long LastId = 1000;

    /// <summary>How many characters have got their name from the realm.</summary>
    public int Guests;
}
