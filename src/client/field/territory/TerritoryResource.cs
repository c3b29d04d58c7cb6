using Engine;

namespace Verdanth;

/// <summary>The colours and the width in which land is drawn.</summary>
public sealed class TerritoryResource : AssetSingleton<TerritoryResource>
{
    /// <summary>Ground on which the city that is being moved may stand.</summary>
    public Color AvailableAreaColor { get; private set; } = Color.White;

    /// <summary>An off-limit square that what is being placed keeps clear of, and one that it touches.</summary>
    public Color NotCollisionAreaColor { get; private set; } = Color.White;
    public Color UnavailableAreaColor { get; private set; } = Color.White;

    /// <summary>Land that is neutral or switched off.</summary>
    public Color DefaultTerritoryColor { get; private set; } = Color.White;

    /// <summary>Units of a border's width, by the camera's distance.</summary>
    public Curve BorderWidth { get; private set; } = Curve.Lines((0, 1));

    /// <summary>The colour of land in this state, when that of its holder is given.</summary>
    public Color GetTerritoryColor(EClientTerritoryMainState state, Color holder) =>
        state is EClientTerritoryMainState.Deactive or EClientTerritoryMainState.Neutral ? DefaultTerritoryColor : holder;
}
