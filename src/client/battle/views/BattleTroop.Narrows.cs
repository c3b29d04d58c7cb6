using System.Numerics;
using Engine;

namespace Verdanth;

// Over a bridge and through the gate of a pass an army goes in file.
public partial class BattleTroop
{
    // Units of the map: on so many before and behind it they close up and spread again, and so near to it they are in file.
    private const float ClosesUp = 12;
    private const float InFile = 2.5f;

    // Units of the map before the wall of a gate in which one comes out of the dark below its arch, and sooner out of the wall itself.
    private const float OutOfDark = 3.5f;
    private const float OutOfWall = 0.6f;

    // Of half a bridge's length: half the room between its railings.
    private const float Deck = 0.13f;

    // Units of the map: half the room in a gate.
    private const float Gateway = 0.9f;

    // Of his way to the middle: who marched beside another one comes so much before or behind him.
    private const float Files = 0.4f;

    // What its way leads over now.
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
        var part = Ease.InOutSine.Apply(Math.Clamp(1 - (away - InFile) / ClosesUp, 0, 1));
        var room = bridge.IsGate ? Gateway : reach * Deck;
        // Where its way bends some are far beside it.
        var kept = Math.Clamp(aside * room / half, -room, room);
        var files = Math.Clamp(aside, -half, half) * (Files * part);
        var way = Geometry.Direction(bridge.End) * files - Geometry.Direction(bridge.Bank) * ((aside - kept) * part);
        way.Y += bridge.RiseAt(along);
        man.GoInFile(way / Size);
        if (bridge.IsGate)
            man.GoBehind(along > -reach, Math.Clamp(away / OutOfWall, 0, 1), Math.Clamp(away / OutOfDark, 0, 1));
    }
}
