using Engine;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>A commander's face, which also knows the commander's larger pictures for the screen around it.</summary>
public class UIStuffIconCommanderPortraitSimple : UIStuffIcon
{
    private readonly AssetSlot<Sprite> _bust = new();

    /// <summary>Only there when a fill has asked for it. `Apply` does not show it.</summary>
    public Sprite? BustPortrait { get; private set; }

    /// <summary>Of the commander from head to foot.</summary>
    public string? ModelAddress { get; private set; }

    /// <summary>Null until a fill is given one.</summary>
    public CommanderData? Commander { get; private set; }

    /// <summary>Leaves what the row does not tell as it is.</summary>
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

    /// <summary>Takes over what has changed about the commander.</summary>
    public virtual void UpdateCommander(CommanderData commander) => SetDataByCommanderSimple(commander);

    public override void ResetData()
    {
        base.ResetData();
        (BustPortrait, Commander) = (null, null);
    }
}
