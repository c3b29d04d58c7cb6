using System.Numerics;

namespace Verdanth;

/// <summary>
/// Trees or bushes that belong to no wood of the chunks, such as those around a city. They disappear where soldiers or buildings are. As
/// the camera rises, the trees are drawn larger, and fewer of them are shown, so that they seem equally large and close together at every
/// distance. A grove without a `rank` keeps its size.
/// </summary>
/// <param name="rank">From 0 to 1. The lower the rank, the longer the grove stays as the camera rises.</param>
/// <param name="mostGrowth">The grove goes when it would be drawn more than this many times its own size.</param>
internal sealed class Grove(WorldSprite trees, float? rank, float size, float mostGrowth = float.PositiveInfinity)
{
    /// <summary>The largest scale at which groves are drawn. Their trees are then as large as those in the woods of the map.</summary>
    public const float MostGrowth = 3.9f;

    // Groves are drawn larger than their own size if the camera is farther away than this, in map units.
    private const float GrowsFrom = 150;

    // The size of groves grows with this power of the camera's distance.
    private const float GrowthPower = 1.25f;

    private bool _isInTheWay;
    private double _troddenAt;

    // The grove's opacity, from 0 to 1.
    private float _presence;

    public Vector2 Place => MathUtil.SwizzleXY(trees.Owner.Position);

    public bool IsFading => _presence is > 0 and < 1;

    /// <summary>Returns the scale at which groves are drawn when the camera is at this distance.</summary>
    public static float GrowthAt(float distance) => Math.Clamp(MathF.Pow(distance / GrowsFrom, GrowthPower), 1, MostGrowth);

    private bool StandsAt(float growth) => rank is null || rank * growth * growth < 1;

    private bool IsWantedAt(float growth) => !_isInTheWay && growth < mostGrowth && StandsAt(growth);

    private float SizeAt(float growth) => rank is null ? size : size * MathF.Min(growth, mostGrowth);

    /// <summary>Checks whether soldiers are at the grove's position. `isTaken` is true when something else stands there.</summary>
    public void Look(float growth, bool isTaken = false) =>
        _isInTheWay = WoodParter.IsInTheWay(trees, SizeAt(growth), ref _troddenAt) || isTaken;

    /// <summary>Shows or hides the grove at once, without a fade.</summary>
    public void Settle(float growth) => _presence = IsWantedAt(growth) ? 1 : 0;

    /// <summary>Continues to fade the grove in or out. Returns false if its opacity has not changed.</summary>
    public bool MakeWay(float growth, float seconds)
    {
        var (before, pace) = (_presence, _troddenAt > 0 && StandsAt(growth) ? 1 : GivingWay.ZoomPace);
        _presence = GivingWay.Step(before, IsWantedAt(growth), seconds * pace);
        return _presence != before;
    }

    public void Show(float growth, Color color)
    {
        trees.Owner.Active = _presence > 0;
        if (_presence == 0)
            return;
        trees.Color = color.WithAlpha(_presence);
        trees.Owner.LocalScale = new Vector3(SizeAt(growth), SizeAt(growth), 1);
    }

    /// <summary>Forgets that soldiers were at the grove's position.</summary>
    public void Forget()
    {
        (_isInTheWay, _troddenAt) = (false, 0);
        if (WoodParter.IsCreated)
            WoodParter.Instance.Forget(trees);
    }
}
