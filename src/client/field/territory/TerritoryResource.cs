namespace Verdanth;

/// <summary>The colours of land, and the width of its borders.</summary>
public sealed class TerritoryResource : AssetSingleton<TerritoryResource>
{
    /// <summary>
    /// The colour that shows that an object may stand where the player is placing it: the colour of the land that an alliance's building
    /// would get, or of the ring around a city.
    /// </summary>
    public Color AvailableAreaColor { get; private set; } = Color.White;

    /// <summary>
    /// While the player is placing an object, squares around other buildings show where it may not stand. This is the colour of a square
    /// that the object does not touch.
    /// </summary>
    public Color NotCollisionAreaColor { get; private set; } = Color.White;

    /// <summary>
    /// The colour of the square around a building where nothing else may be placed, while the object that the player is placing touches the
    /// square. Also takes the place of `AvailableAreaColor` where the object may not stand.
    /// </summary>
    public Color UnavailableAreaColor { get; private set; } = Color.White;

    /// <summary>Colour of land that is neutral or deactivated.</summary>
    public Color DefaultTerritoryColor { get; private set; } = Color.White;

    /// <summary>The width of borders in map units, by the camera's distance.</summary>
    public Curve BorderWidth { get; private set; } = Curve.Lines((0, 1));

    /// <summary>
    /// Returns the colour in which land is drawn: one common colour for neutral and deactivated land, otherwise `holder`, the colour of the
    /// land's holder.
    /// </summary>
    public Color GetTerritoryColor(EClientTerritoryMainState state, Color holder) =>
        state is EClientTerritoryMainState.Deactive or EClientTerritoryMainState.Neutral ? DefaultTerritoryColor : holder;
}
