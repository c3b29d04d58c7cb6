using Engine;

namespace Verdanth;

/// <summary>The colours of land, and the width of its borders.</summary>
public sealed class TerritoryResource : AssetSingleton<TerritoryResource>
{
    /// <summary>Land or ground of what the player is placing, where it may stand.</summary>
    public Color AvailableAreaColor { get; private set; } = Color.White;

    /// <summary>The square that a building keeps free, while what the player is placing does not touch it.</summary>
    public Color NotCollisionAreaColor { get; private set; } = Color.White;

    /// <summary>
    /// The square that a building keeps free, once what the player is placing touches it; also the land of what is being placed where it
    /// may not stand.
    /// </summary>
    public Color UnavailableAreaColor { get; private set; } = Color.White;

    /// <summary>Land that is neutral or deactivated.</summary>
    public Color DefaultTerritoryColor { get; private set; } = Color.White;

    /// <summary>The width of borders in map units, by the camera's distance.</summary>
    public Curve BorderWidth { get; private set; } = Curve.Lines((0, 1));

    /// <summary>Returns the colour of land in a state; `holder` is the colour of its holder.</summary>
    public Color GetTerritoryColor(EClientTerritoryMainState state, Color holder) =>
        state is EClientTerritoryMainState.Deactive or EClientTerritoryMainState.Neutral ? DefaultTerritoryColor : holder;
}
