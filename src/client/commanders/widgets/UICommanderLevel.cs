namespace Verdanth;

/// <summary>A commander's level, and the highest level that the present grade allows.</summary>
public sealed class UICommanderLevel : UIWidget
{
    private Label? _txtmLevel;

    public void SetData(CommanderData commander)
    {
        _txtmLevel.SetTextSafe($"{commander.Level}/{commander.GetMaxLevelInCurGrade()}");
        _txtmLevel.SetColorSafe(CommanderResource.Instance.FindLevelColor(commander));
    }
}
