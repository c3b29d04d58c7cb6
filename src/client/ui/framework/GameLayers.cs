using System.Runtime.CompilerServices;
using Engine;

namespace Verdanth;

/// The order of everything that is drawn, lowest first: the map, what hangs over it, the interface.
public static class GameLayers
{
    [ModuleInitializer]
    internal static void Define() => SortingLayers.Define(
        "Default", "Unit", "FloatingUnderFog", "Fog", "Floating", "Minimap",
        "UI", "Popup", "HUDFloating", "Tooltip", "Toast", "Guide", "Tutorial", "Indicator", "BuiltIn");
}
