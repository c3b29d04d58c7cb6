using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>A commander's face, which also knows the commander's larger pictures for the screen around it.</summary>
public class UIStuffIconCommanderPortraitSimple : UIStuffIcon
{
    private readonly AssetSlot<Sprite> _bust = new();

    /// <summary>
    /// A larger picture of the commander; null unless the icon was filled with `loadFullImage`. `Apply` does not show it.
    /// </summary>
    public Sprite? BustPortrait { get; private set; }

    /// <summary>The address of the template that shows the commander from head to foot.</summary>
    [Listed]
    public string? ModelAddress { get; private set; }

    /// <summary>Null until the icon is filled from a `CommanderData`.</summary>
    public CommanderData? Commander { get; private set; }

    /// <summary>Fills the icon from the commander's row. `Commander` and `Grade` stay as they are.</summary>
    public UIStuffIconCommanderPortraitSimple SetDataByCommanderSimple(CommanderRow row, bool loadFullImage = false)
    {
        FillCommander(row);
        ModelAddress = row.FullTemplatePath;
        if (loadFullImage)
            BustPortrait = _bust.Get(row.BustPortraitPath, Use);
        return this;
    }

    public UIStuffIconCommanderPortraitSimple SetDataByCommanderSimple(CommanderData commander, bool loadFullImage = false)
    {
        if (commander.DataNode is { } row)
            SetDataByCommanderSimple(row, loadFullImage);
        (Commander, Grade) = (commander, commander.Grade);
        return this;
    }

    /// <summary>Fills the icon anew after the commander has changed.</summary>
    public virtual void UpdateCommander(CommanderData commander) => SetDataByCommanderSimple(commander);

    public override void ResetData()
    {
        base.ResetData();
        (BustPortrait, Commander) = (null, null);
    }
}
