/*
 * Checks ContentsManager's lists of unlocked contents and held-back upgrade balloons, and the
 * events that tell of changes. Listeners write into Events, and Happened returns the record for
 * comparison.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the contents of the game that are unlocked one after another.</summary>
public class ContentsTests : ClientTest
{
    public ContentsTests() => DataTables.Load(Path.Combine(Game.ContentFolder, "data"));

    private static ContentsManager Contents => ContentsManager.Instance;

    private string Unlocked => string.Join(' ', Contents.UnlockContents);

    [Fact]
    public void What_is_unlocked_twice_can_still_be_locked()
    {
        Contents.OnContentsUnlocked.AddListener(type => Events.Add(type.ToString()));
        // Quest is unlocked again on the next line: the event fires twice, but the list holds it
        // once, so a single lock removes it.
        Contents.SetUnlcokContents([EContentsType.Quest, EContentsType.Chronicle, EContentsType.Mail]);
        Contents.UnlockContent(EContentsType.Quest);
        // The chronicle stays locked until the temple's level is high enough.
        Assert.Equal(("Quest Mail", "Quest Mail Quest"), (Unlocked, Happened()));
        Contents.LockContents(EContentsType.Quest);
        Assert.Equal(("Mail", false), (Unlocked, Contents.TryCheckUnlock(EContentsType.Quest)));
        Contents.ClearLockContents();
        Assert.Equal(("Mail Quest", true), (Unlocked, Contents.TryCheckUnlock(EContentsType.Quest)));
    }

    [Fact]
    public void Buildings_hear_when_they_may_offer_their_upgrade_again()
    {
        Contents.OnUpdateContentsLock.Listen(() => Events.Add(Contents.TryCheckBuildingballon(EBuildingType.Quarry) ? "held" : "free"));
        // Names are split at commas, regardless of spaces and case, and unknown ones are passed
        // over. Each call replaces the former list, so locking Academy frees Quarry.
        Contents.LockPromoteBalloon("Temple, quarry,nothing");
        Contents.LockPromoteBalloon("Academy");
        Contents.LockPromoteBalloon("Quarry");
        Contents.ClearPromoteBalloon();
        Assert.Equal("held free held free", Happened());
    }
}
