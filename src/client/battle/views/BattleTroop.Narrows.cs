using System.Numerics;
using Engine;

namespace Verdanth;

// Over a bridge and through the gate of a pass an army goes in file.
public partial class BattleTroop
{
    // Units of the map: on so many before and behind it they close up and spread again, and there they fade into the dark of a gate.
    private const float ClosesUp = 12,
        IntoGate = 2.5f;

    // Of half a bridge's length: half the room between its railings, and how far its middle lies up the map.
    private const float Deck = 0.13f,
        Bow = 0.17f;

    // Units of the map: half the room in a gate.
    private const float Gateway = 1.6f;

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
        var part = Ease.InOutSine.Apply(Math.Clamp(1 - away / ClosesUp, 0, 1));
        var room = bridge.IsGate ? Gateway : reach * Deck;
        var closer = aside * part * (1 - MathF.Min(1, room / half));
        var way = Geometry.Direction(bridge.End) * (closer * Files) - Geometry.Direction(bridge.Bank) * closer;
        if (!bridge.IsGate)
            way.Y += reach * Bow * MathF.Max(0, 1 - along * along / (reach * reach));
        man.GoInFile(way / Size);
        if (bridge.IsGate)
            man.GoBehind(along > -reach, Math.Clamp(away / IntoGate, 0, 1));
    }
}
