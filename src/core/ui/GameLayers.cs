using System.Runtime.CompilerServices;

namespace Verdanth;

/// <summary>The order of everything that is drawn, lowest first: the map, the signs above its objects, the interface.</summary>
public static class GameLayers
{
    [ModuleInitializer]
    internal static void Define() =>
        SortingLayers.Define(
            "Default",
            "Unit",
            "FloatingUnderFog",
            "Fog",
            "Floating",
            "Minimap",
            "UI",
            "Popup",
            "HUDFloating",
            "Tooltip",
            "Toast",
            "Tutorial",
            "Guide",
            "Indicator",
            "BuiltIn"
        );
}
