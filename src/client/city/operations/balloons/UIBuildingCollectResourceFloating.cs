using R3;

namespace Verdanth;

/// <summary>The amount of goods that a building has just given, above it.</summary>
public sealed class UIBuildingCollectResourceFloating : UIFloatingTypeBase<Building>
{
    private Label? _txtCollectValue;

    protected override void UpdateProperty() =>
        _txtCollectValue.SetTextSafe(
            ParamList is [MaterialCollectData { amount: > 0 } one, ..] ? $"+{((long)one.amount).ToThousandSeperated()}" : ""
        );
}
