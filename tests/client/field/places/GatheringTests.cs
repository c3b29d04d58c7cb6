/*
 * Selects the nearest stone mine with a player who is not grown, waits until the gather button
 * appears, and checks that it is dimmed and that the refusal names the missing research.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public sealed class GatheringTests : WarTest
{
    protected override bool Grown => false;

    [Fact]
    public void Where_research_is_missing_the_button_rests_and_says_which()
    {
        var stone = Nearest<FieldObjectGatherable>(static one => one.GatherObjectType == EGatherObjectType.StoneMine);
        stone.OnSelect2(CameraManager.Instance.FieldToScreenPoint(new(stone.Position, 0)));
        Until(() => Seen("gather") is not null);
        Assert.Equal(EUIButtonState.Dimmed, Seen("gather")!.Find<UIORVEKButton>()!.State);
        Assert.Contains("Stone Sense", Seen("refusal")!.Find<Label>()!.Text);
    }
}
