/*
 * Opens the pub as a new player during the tutorial, takes the free chest and follows the
 * introduction of Seojin until the opening ends.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the tutorial's chest, which always holds a commander whom a new player does not have.</summary>
public sealed class FirstChestTests : StageTest
{
    protected override bool Grown => false;

    [Fact]
    public void A_new_commander_is_introduced_in_the_middle_of_the_rewards_and_only_once()
    {
        Begin();
        Assert.False(Commanders.IsExistCommander("Seojin"));
        ForcedTutorialManager.Instance.Force = true;
        UISceneManager.Instance.OpenScene("Pub");
        var pub = Arrive<UIPubScene>();
        Press("OpenFree");
        Until(() => Introduction?.Commander?.Id == "Seojin");
        // The opening waits for the introduction: it is still in progress here and ends only after
        // Close.
        Assert.True(pub.IsOpenInProgress);
        Until(() => IsWritten("At your service"));
        Introduction!.Close();
        Until(() => !pub.IsOpenInProgress);
        Assert.True(pub.Find<Canvas>()!.Enabled);
        Assert.True(Commanders.IsExistCommander("Seojin"));

        // Seojin now belongs to the player, so a second request for the tutorial's chest must
        // bring no result.
        var again = PubManager.Instance.SendTutorial();
        Until(() => again.IsCompleted);
        Errors();
        Assert.Null(again.Result);
    }
}
