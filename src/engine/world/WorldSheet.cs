namespace Engine;

/// <summary>
/// Drawings over the land that are cut out for each view, such as clouds: all in one layer, from one order to another. While the view moves
/// over them they are drawn once, as one picture that is somewhat larger than the screen.
/// </summary>
/// <param name="lay">Lays the drawings over the given ground. Called before they are drawn.</param>
public sealed class WorldSheet(string layer, int first, int last, Action<Area> lay) : IDisposable
{
    // Margin of the clouds' picture beyond each edge of the screen, as a fraction of the screen's size. With so little, repainting takes no
    // longer than drawing the clouds themselves.
    private const float PictureMargin = 0.055f;

    private readonly StillWorld _picture = new(isSolid: false, PictureMargin);

    /// <summary>A number that changes whenever the drawings look different; null while a picture of them could not be reused.</summary>
    public int? Look { get; set; }

    internal bool IsOver { get; private set; }

    internal WorldOrder Below { get; } = new(SortingLayers.Named(layer), first - 1);

    internal WorldOrder Last { get; } = new(SortingLayers.Named(layer), last);

    /// <summary>
    /// Returns the picture that is shown instead of the drawings in this frame, or null when the drawings themselves are drawn. `isReady`
    /// is false when the picture must be painted first. Must be called once a frame.
    /// </summary>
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

    /// <summary>Lays the drawings over more ground than is in view, so that a picture of that ground can be made.</summary>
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
