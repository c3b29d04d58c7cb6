/*
 * Shows the same tooltip at six places near the edges of the screen, one after another, and takes
 * a picture of each for the eye to judge.
 */
using System.Numerics;
using Engine;
using R3;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// The parts of the interface kit that only show themselves when something happens.
public class KitPlayTests() : PlayTest(start: Runtime.Start)
{
    [Fact]
    public void Tooltips_stand_at_every_edge_of_the_screen()
    {
        // The test starts the bare runtime without the game's own start, so it loads the data
        // tables itself.
        DataCenter.DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        foreach (var (i, place) in ((Vector2[])[new(80, 360), new(1200, 360), new(640, 680), new(640, 60), new(60, 40), new(1220, 680)]).Index())
        {
            SceneObject? button = null;
            // The button comes through a callback, perhaps frames later, hence the wait below.
            UIManager.Instance.CreateAsync("GalleryStone").Subscribe(made => button = made);
            Until(() => button is not null);
            button!.Position = new Vector3(place, 0);
            UITooltip.ShowTooltip<UITooltipTitleText>("ToolTip_PassInfo", button, tooltip => tooltip.SetTitleText("Mountain pass", "Whoever holds it lets friends through and keeps everyone else out of the valley behind it."));
            Wait(0.2);
            Picture($"kit-tooltip-{i}");
            UITooltip.CloseAllTooltip();
        }
    }
}
