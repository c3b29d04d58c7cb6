using Engine;

namespace Verdanth;

/// <summary>What one piece of floating interface is for.</summary>
public sealed record ScriptableFloatingData(
    EFloatingId Id,
    UIFloatingResource.UIFloatingResourceData Row,
    IFloatable Target,
    object[] ParamList
)
{
    /// <summary>Over the fog only where that has gone from the target itself: the tag of a marker on the plan hangs far below it.</summary>
    public EFloatingTargetCanvas GetTargetCanvasType() =>
        Row.TargetCanvas == EFloatingTargetCanvas.OnTheFog_WhenFogCleared
        && Target.GetTargetTransform() is { IsDead: false } tag
        && ((Target as Component)?.Owner ?? tag).Position is var place
        && FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(MathUtil.SwizzleXY(place)))
            ? EFloatingTargetCanvas.OnTheFog_WhenFogCleared
            : EFloatingTargetCanvas.UnderTheFog_Default;
}
