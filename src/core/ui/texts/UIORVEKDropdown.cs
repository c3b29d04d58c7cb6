using DataCenter;

namespace Verdanth;

/// <summary>A drop-down list. Its options are ids of interface texts, or the texts themselves if `ConvertUIString` is false.</summary>
public class UIORVEKDropdown : DropList
{
    public bool ConvertUIString = true;

    public override void ShowCaption()
    {
        base.ShowCaption();
        Translate(Caption, Value);
    }

    protected override SceneObject CreateRow(SceneObject content, int index)
    {
        var row = base.CreateRow(content, index);
        Translate(row.FindBelow<Label>(), index);
        return row;
    }

    private void Translate(Label? label, int index)
    {
        if (ConvertUIString && index < Options.Count && StringTable.GetUIString(Options[index]) is { } text)
            label.SetTextSafe(text);
    }
}
