using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The parts of the screen that the main screen's buttons take near the map: no name shows there.</summary>
public static class HudRim
{
    /// <summary>The events' corner in the upper right, in units of the canvas.</summary>
    public static readonly Vector2 Events = new(456, 128);

    private const float Gap = 9;

    // The upper left column without the rows of builders, which push the story's card down.
    private static readonly Vector2 LeftColumn = new(256, 184);

    // In units of the canvas, from the screen's lower left and its upper right: between them nothing but names, and in one corner a card.
    private static readonly (Vector2 Low, Vector2 High) Sides = (new(126, 96), new(256, 126));

    /// <summary>How far builders and story reach down from the screen's upper edge, in units of the canvas.</summary>
    public static float LeftColumnHeight => LeftColumn.Y + ((UISceneManager.Instance.CurrentUIScene as UIHUD)?.BuildersHeight ?? 0);

    /// <summary>The part of the screen in which all of something can be seen, in pixels. `unit` is the size of a unit of the canvas.</summary>
    public static Area FreePart(float unit) => Area.Between(Sides.Low * unit, Screen.Size - Sides.High * unit);

    // In units of the canvas. A corner of 0 0 is the screen's lower left, 1 1 its upper right; a width of 0 reaches across.
    private static readonly (Vector2 Corner, Vector2 Size)[] OfNearView =
    [
        (new(0, 0), new(0, 92)),
        (new(0, 0), new(122, 330)),
        (new(0, 0), new(178, 162)),
        // The switch for simplified graphics, which comes and goes.
        (new(0, 0), new(412, 122)),
        (new(1, 0), new(122, 126)),
        (new(0, 1), new(0, 52)),
        (new(0, 1), new(250, 92)),
        (new(0, 1), LeftColumn),
        (new(1, 1), Events),
    ];

    // The same with one button for who is coming, and with several.
    private static readonly (Vector2 Corner, Vector2 Size)[] OfWarning = [.. OfNearView, (new(0, 1), new(374, 184))],
        OfWarnings = [.. OfNearView, (new(0, 1), new(494, 184))];

    // The same where the map shows icons, and on the plan of the world with its legend and its small map.
    private static readonly (Vector2 Corner, Vector2 Size)[] OfIcons =
        [(new(0, 0), new(122, 246)), (new(0, 0), new(178, 162)), (new(1, 1), new(256, 56))],
        OfPlan = [(new(0, 0), new(178, 162)), (new(1, 0), new(218, 278)), (new(0, 1), new(196, 222)), (new(1, 1), new(256, 56))];

    private static (Vector2 Corner, Vector2 Size)[] Parts
    {
        get
        {
            var level = CameraManager.Instance.CurrentLod;
            if (LODViewResource.IsFilterView(level))
                return OfPlan;
            if (LODViewResource.IsFieldMinimalizeView(level))
                return OfIcons;
            return EarlyWarningManager.Instance.Categories.Count switch
            {
                0 => OfNearView,
                1 => OfWarning,
                _ => OfWarnings,
            };
        }
    }

    /// <summary>`area` and the size of a unit of the canvas are in pixels.</summary>
    public static bool Covers(in Area area, float unit)
    {
        foreach (var (corner, size) in Parts)
        {
            if (Taken(corner, size, unit).Overlaps(area))
                return true;
        }
        return false;
    }

    /// <summary>How far down something must move, so that it lies below what is along the screen's upper edge there.</summary>
    public static float DropBelow(in Area area, float unit)
    {
        var drop = 0f;
        foreach (var (corner, size) in Parts)
        {
            var taken = Taken(corner, size, unit);
            if (corner.Y == 1 && taken.X < area.Right && area.X < taken.Right)
                drop = MathF.Max(drop, area.Top - taken.Y);
        }
        return drop;
    }

    /// <summary>How far up something must move, so that it lies above what is along the screen's lower edge there.</summary>
    public static float LiftAbove(in Area area, float unit)
    {
        var lift = 0f;
        foreach (var (corner, size) in Parts)
        {
            var taken = Taken(corner, size, unit);
            if (corner.Y == 0 && taken.X < area.Right && area.X < taken.Right)
                lift = MathF.Max(lift, taken.Top - area.Y);
        }
        return lift;
    }

    /// <summary>How far to the right something must move, so that it lies between what is in the screen's upper corners; to the left below 0.</summary>
    public static float StepBetween(in Area area, float unit)
    {
        var (left, right) = (0f, Screen.Size.X);
        foreach (var (corner, size) in Parts)
        {
            var taken = Taken(corner, size, unit);
            if (corner.Y != 1 || size.X == 0 || !taken.Grown(Gap * unit).Overlaps(area with { X = taken.X, Width = taken.Width }))
                continue;
            if (corner.X == 0)
                left = MathF.Max(left, taken.Right + Gap * unit);
            else
                right = MathF.Min(right, taken.X - Gap * unit);
        }
        return MathF.Max(0, left - area.X) - MathF.Max(0, area.Right - right);
    }

    private static Area Taken(Vector2 corner, Vector2 size, float unit)
    {
        if (size == LeftColumn)
            size.Y = LeftColumnHeight;
        var taken = (size.X == 0 ? size with { X = Screen.Size.X / unit } : size) * unit;
        var from = (Screen.Size - taken) * corner;
        return Area.Between(from, from + taken);
    }
}
