namespace Engine;

/// <summary>How much of a room that every picture fills anew the last ones have needed: a rare large one makes it grow far beyond the others.</summary>
internal struct RecentNeed
{
    // Less is not worth making the room anew.
    private const int LeastRoom = 1 << 14;

    private int _most;

    /// <summary>The room to make for so much: the next pictures may need somewhat more.</summary>
    public static int WithSpare(int used) => used + used / 2;

    /// <summary>To be asked once a picture. True when all have needed far less than the room for some seconds.</summary>
    public bool IsFarBelow(int room, int used)
    {
        _most = Math.Max(used, _most - (_most >> 8));
        return room > LeastRoom && room / 4 > _most;
    }
}
