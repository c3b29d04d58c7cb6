using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Trees around a city, which belong to no wood of the map: they give way to whoever comes, and grow as the camera rises. Then fewer of them are left,
/// so that they are as large and stand as close on the screen all the way. Those without a `rank` keep their size.
/// </summary>
/// <param name="rank">From 0 to 1: those with a lower one are there longer as the camera rises.</param>
/// <param name="mostGrowth">When it would grow more often it goes.</param>
internal sealed class Grove(WorldSprite trees, float? rank, float size, float mostGrowth = float.PositiveInfinity)
{
    /// <summary>Then they are as large as those on the map.</summary>
    public const float MostGrowth = 3.9f;

    // From this distance of the camera on they grow.
    private const float GrowsFrom = 150;
    private const float Growing = 1.25f;

    private bool _isInTheWay;
    private double _troddenAt;

    // How clearly it is seen, from 0 to 1.
    private float _presence;

    public Vector2 Place => MathUtil.SwizzleXY(trees.Owner.Position);

    public bool IsFading => _presence is > 0 and < 1;

    /// <summary>How many times their own size groves are drawn, by the camera's distance.</summary>
    public static float GrowthAt(float distance) => Math.Clamp(MathF.Pow(distance / GrowsFrom, Growing), 1, MostGrowth);

    private bool StandsAt(float growth) => rank is null || rank * growth * growth < 1;

    private bool IsWantedAt(float growth) => !_isInTheWay && growth < mostGrowth && StandsAt(growth);

    private float SizeAt(float growth) => rank is null ? size : size * MathF.Min(growth, mostGrowth);

    /// <summary>Sees whether soldiers are there, or something else has `taken` its place.</summary>
    public void Look(float growth, bool isTaken = false) =>
        _isInTheWay = WoodParter.IsInTheWay(trees, SizeAt(growth), ref _troddenAt) || isTaken;

    /// <summary>It is there or gone at once: nobody is to see it come or go.</summary>
    public void Settle(float growth) => _presence = IsWantedAt(growth) ? 1 : 0;

    /// <summary>Comes or goes for a moment. False when it has done so already.</summary>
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

    /// <summary>Nobody has been there.</summary>
    public void Forget()
    {
        (_isInTheWay, _troddenAt) = (false, 0);
        if (WoodParter.IsCreated)
            WoodParter.Instance.Forget(trees);
    }
}
