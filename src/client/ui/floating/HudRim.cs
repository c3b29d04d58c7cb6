using System.Numerics;

namespace Verdanth;

/// <summary>The parts of the screen that the main screen's buttons cover. No names of the map are shown there.</summary>
public static class HudRim
{
    // The size of the area for events in the upper right corner without limited offers, in canvas units.
    private static readonly Vector2 RightCorner = new(456, 128);

    // Kept free beside the buttons in the upper corners, in canvas units.
    private const float CornerGap = 9;

    // The size of the upper left column without the rows of builders, in canvas units. Each of these rows makes the column higher.
    private static readonly Vector2 LeftColumn = new(256, 184);

    // How wide the buttons along the screen's edges are, in canvas units: `Low` at the left and the lower edge, `High` at the right and the
    // upper edge.
    private static readonly (Vector2 Low, Vector2 High) EdgeWidths = (new(126, 96), new(256, 126));

    /// <summary>The height of the upper left column with its rows of builders, in canvas units.</summary>
    public static float LeftColumnHeight => LeftColumn.Y + (Hud?.BuildersHeight ?? 0);

    /// <summary>The size of the area for events in the upper right corner, in canvas units. Each limited offer makes it wider.</summary>
    public static Vector2 Events => RightCorner with { X = RightCorner.X + (Hud?.OffersWidth ?? 0) };

    private static UIHUD? Hud => UISceneManager.Instance.CurrentUIScene as UIHUD;

    /// <summary>
    /// Returns the part of the screen without buttons at its edges, in pixels. `unit` is the size of a canvas unit in pixels.
    /// </summary>
    public static Area FreePart(float unit) => Area.Between(EdgeWidths.Low * unit, Screen.Size - EdgeWidths.High * unit);

    // The areas that buttons cover while the camera is near the ground, in canvas units. `Corner` 0 0 is the screen's lower left, and
    // 0.5 1 the middle of its upper edge; a width of 0 means the whole screen's width.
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
        (new(1, 1), RightCorner),
    ];

    // `OfNearView` and the areas of the buttons that warn of approaching enemies: of one button, and of several.
    private static readonly (Vector2 Corner, Vector2 Size)[] OfWarning = [.. OfNearView, (new(0, 1), new(374, 184))],
        OfWarnings = [.. OfNearView, (new(0, 1), new(494, 184))];

    // The areas that are covered near the ground while the player visits another kingdom: by its name, by the coordinates and the switch for
    // simplified graphics, and by the way home. The buttons that warn of enemies need no area: names make way for them, since they are
    // `NamePlate`s.
    private static readonly (Vector2 Corner, Vector2 Size)[] OfVisit =
    [
        (new(0.5f, 1), new(420, 56)),
        (new(0, 0), new(422, 56)),
        (new(1, 0), new(96, 92)),
    ];

    // The areas that buttons cover while the camera is farther away: where the map shows icons, and at the farthest zoom levels.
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
            if (UISceneManager.Instance.CurrentUIScene is UIHUDVisit)
                return OfVisit;
            // The main screen's buttons are hidden while the player looks for a new place for the city.
            if (FieldObjectConstructionManager.Instance.CityPreview is not null)
                return [];
            return EarlyWarningManager.Instance.Categories.Count switch
            {
                0 => OfNearView,
                1 => OfWarning,
                _ => OfWarnings,
            };
        }
    }

    /// <summary>Whether buttons cover any part of `area`. That is in pixels, and `unit` is the size of a canvas unit in pixels.</summary>
    public static bool Covers(in Area area, float unit)
    {
        foreach (var (corner, size) in Parts)
        {
            if (Taken(corner, size, unit).Overlaps(area))
                return true;
        }
        return false;
    }

    /// <summary>Returns how many pixels `area` must move down to lie below the buttons at the screen's upper edge.</summary>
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

    /// <summary>Returns how many pixels `area` must move up to lie above the buttons at the screen's lower edge.</summary>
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

    /// <summary>
    /// Returns how many pixels `area` must move to lie between the buttons in the screen's upper corners: to the right, or to the left if
    /// below 0. An area that is too wide for that covers those in the right corner.
    /// </summary>
    public static float StepBetween(in Area area, float unit)
    {
        var (left, right) = (0f, Screen.Size.X);
        foreach (var (corner, size) in Parts)
        {
            var taken = Taken(corner, size, unit);
            if (corner.Y != 1 || size.X == 0 || !taken.Grown(CornerGap * unit).Overlaps(area with { X = taken.X, Width = taken.Width }))
                continue;
            if (corner.X == 0)
                left = MathF.Max(left, taken.Right + CornerGap * unit);
            else
                right = MathF.Min(right, taken.X - CornerGap * unit);
        }
        return MathF.Max(left, MathF.Min(area.X, right - area.Width)) - area.X;
    }

    private static Area Taken(Vector2 corner, Vector2 size, float unit)
    {
        if (size == LeftColumn)
            size.Y = LeftColumnHeight;
        else if (size == RightCorner)
            size = Events;
        var taken = (size.X == 0 ? size with { X = Screen.Size.X / unit } : size) * unit;
        var from = (Screen.Size - taken) * corner;
        return Area.Between(from, from + taken);
    }
}
