namespace Verdanth;

/// <summary>
/// Says which kind of floating interface hangs over which target. `ParamList` has the values of the event that opened it.
/// </summary>
public sealed record ScriptableFloatingData(
    EFloatingId Id,
    UIFloatingResource.UIFloatingResourceData Row,
    IFloatable Target,
    object[] ParamList
)
{
    /// <summary>
    /// Returns the canvas above the fog if the row wants that and the fog has gone from the target's own position. The name tag can hang
    /// far below that.
    /// </summary>
    public EFloatingTargetCanvas GetTargetCanvasType() =>
        Row.TargetCanvas == EFloatingTargetCanvas.OnTheFog_WhenFogCleared
        && Target.GetTargetTransform() is { IsDead: false } tag
        && ((Target as Component)?.Owner ?? tag).Position is var place
        && FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(MathUtil.SwizzleXY(place)))
            ? EFloatingTargetCanvas.OnTheFog_WhenFogCleared
            : EFloatingTargetCanvas.UnderTheFog_Default;
}
