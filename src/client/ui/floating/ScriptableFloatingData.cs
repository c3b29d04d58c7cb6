namespace Verdanth;

/// <summary>What one piece of floating interface is for.</summary>
public sealed record ScriptableFloatingData(
    EFloatingId Id,
    UIFloatingResource.UIFloatingResourceData Row,
    IFloatable Target,
    object[] ParamList
)
{
    /// <summary>Over the fog only where that has gone.</summary>
    public EFloatingTargetCanvas GetTargetCanvasType() =>
        Row.TargetCanvas == EFloatingTargetCanvas.OnTheFog_WhenFogCleared
        && Target.GetTargetTransform() is { IsDead: false } place
        && FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(MathUtil.SwizzleXY(place.Position)))
            ? EFloatingTargetCanvas.OnTheFog_WhenFogCleared
            : EFloatingTargetCanvas.UnderTheFog_Default;
}
