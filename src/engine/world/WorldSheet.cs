namespace Engine;

/// <summary>
/// Drawings over the land that are cut out for each view, such as clouds: all in one layer, from one order to another. While the view moves
/// over them they are drawn once, as one picture that is somewhat larger than the screen.
/// </summary>
/// <param name="lay">Gets the ground that will be drawn, before anything is.</param>
public sealed class WorldSheet(string layer, int first, int last, Action<Area> lay) : IDisposable
{
    // Less than for the land: to draw so much anew takes no longer than to draw them without a picture.
    private const float Beyond = 0.055f;

    private readonly StillWorld _picture = new(isSolid: false, Beyond);

    /// <summary>Another number for each look that they take; null while a picture would be of no use.</summary>
    public int? Look { get; set; }

    internal bool IsOver { get; private set; }

    internal WorldOrder Below { get; } = new(SortingLayers.Named(layer), first - 1);

    internal WorldOrder Last { get; } = new(SortingLayers.Named(layer), last);

    /// <summary>To be told of each frame's view. Null while the drawings themselves are to be drawn.</summary>
    internal StillWorld? Follow(Lens lens, out bool isReady)
    {
        isReady = false;
        if (Look is null)
            _picture.Dispose();
        var isPicture = Look is { } look && Runtime.Current.Host.Paints && _picture.Follow(lens, look, isFirm: false, out isReady);
        if (!isReady)
            lay(isPicture ? _picture.Ground : lens.GroundInView());
        return isPicture ? _picture : null;
    }

    /// <summary>Lays the drawings themselves over more ground than is in view, for a picture of that.</summary>
    internal void LayOver(Area ground)
    {
        if (!IsOver)
            lay(ground);
    }

    public void Dispose()
    {
        IsOver = true;
        _picture.Dispose();
    }
}
