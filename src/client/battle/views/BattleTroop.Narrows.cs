using System.Numerics;

namespace Verdanth;

// On a bridge and through the gate of a pass an army marches in file, in a column as narrow as the way.
public partial class BattleTroop
{
    // Figures begin to close up this far before a bridge or gate, and have spread again this far behind it, in map units.
    private const float CloseUpLength = 12;

    // Nearer than this to a bridge or gate all figures are in file, in map units.
    private const float InFileDistance = 2.5f;

    // How far before a gate's wall a figure comes out of the shadow below the arch, in map units.
    private const float ShadowReach = 3.5f;

    // How far before a gate's wall a figure stops being hidden by the wall, in map units.
    private const float WallReach = 0.6f;

    // Half the width between a bridge's railings, as a fraction of half the bridge's length.
    private const float BridgeHalfWidth = 0.13f;

    // Half the width of a gate, in map units.
    private const float Gateway = 0.9f;

    // Figures that marched side by side go one behind the other in file. For this, each moves ahead or back by this part of its distance to
    // the side from the column's middle line.
    private const float FileShift = 0.4f;

    // The bridge or gate that the army crosses or is close to; null for none.
    private Bridge? _bridge;
    private bool _isInFile;

    private bool IsOnBridge(Trooper man) => _bridge is { } bridge && MathF.Abs(bridge.Measure(man.InRank).Along) < bridge.End.Length();

    private void GoInFile()
    {
        if (_bridge is null && !_isInFile || TroopAppearance is not { AllTroopers: var men } appearance)
            return;
        _isInFile = _bridge is not null;
        for (var i = 0; i < men.Count; i++)
            if (_bridge is { } bridge)
                GoInFile(men[i], bridge, appearance.HalfSize.X * Size);
            else
                men[i].LeaveFile();
    }

    private void GoInFile(Trooper man, Bridge bridge, float half)
    {
        var reach = bridge.End.Length();
        var (along, aside) = bridge.Measure(man.InRank);
        var away = MathF.Abs(along) - reach;
        var part = Ease.InOutSine.Apply(Math.Clamp(1 - (away - InFileDistance) / CloseUpLength, 0, 1));
        var room = bridge.IsGate ? Gateway : reach * BridgeHalfWidth;
        // Where the way bends, some figures are far to the side of the bridge's line. Their distance is limited here, or they would stand
        // outside the railings or the gate.
        var kept = Math.Clamp(aside * room / half, -room, room);
        var files = Math.Clamp(aside, -half, half) * (FileShift * part);
        var way = Geometry.Direction(bridge.End) * files - Geometry.Direction(bridge.Bank) * ((aside - kept) * part);
        way.Y += bridge.RiseAt(along);
        man.GoInFile(way / Size);
        if (bridge.IsGate)
            GoThroughGate(man, bridge, along);
    }

    /// <summary>
    /// Hides a figure behind the wall of a pass's gate, and darkens it below the arch. `along` is how far the figure is behind the
    /// gate's middle, in map units.
    /// </summary>
    internal static void GoThroughGate(Trooper man, Bridge gate, float along)
    {
        var reach = gate.End.Length();
        var away = MathF.Abs(along) - reach;
        man.GoBehind(along > -reach, Math.Clamp(away / WallReach, 0, 1), Math.Clamp(away / ShadowReach, 0, 1));
    }
}
