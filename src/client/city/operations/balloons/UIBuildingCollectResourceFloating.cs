using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What a building has just given: the number of its goods.</summary>
public sealed class UIBuildingCollectResourceFloating : UIFloatingTypeBase<Building>
{
    private Label? _txtCollectValue;

    protected override void UpdateProperty() =>
        _txtCollectValue.SetTextSafe(
            ParamList is [MaterialCollectData { amount: > 0 } one, ..] ? $"+{((long)one.amount).ToThousandSeperated()}" : ""
        );
}
