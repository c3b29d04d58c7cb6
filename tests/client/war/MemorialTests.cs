/*
 * Plays through a memorial's states on the client's map while the realm runs beside it. Nearest
 * picks a memorial by its state, Select flies there and opens its buttons, and Press then gives
 * the orders. Troops need time to travel, so the steps that follow an order wait up to
 * MaxTripSeconds for the new state. The last test uses the popup and a cheat instead of marches.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests memorials: how they are dug out, restored and woken, and how the player keeps a kind awake.</summary>
public sealed class MemorialTests : BootTest
{
    private const double MaxTripSeconds = 400;

    public MemorialTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static MemorialManager Memorials => MemorialManager.Instance;

    /// <summary>
    /// MinBy gives null when no memorial has this state, so a test needs a realm that has one.
    /// </summary>
    private static FieldObjectMemorial Nearest(EMemorialState state) =>
        Memorials
            .Memorials.Where(one => one.State == state)
            .MinBy(one => Vector2.Distance(one.Position, MyCharacterContextManager.Instance.CityPosition))!;

    private void Select(FieldObjectMemorial memorial)
    {
        // The fog is cleared before the flight, so that it cannot keep the memorial from being
        // selected.
        Cheat("FogAllClear");
        var flight = CameraManager.Instance.MoveToTargetFieldObjectAndSelect(memorial);
        Until(() => flight.IsCompleted);
    }

    [Fact]
    public void A_buried_one_is_dug_out_for_its_reward_and_restored_by_a_scout()
    {
        var memorial = Nearest(EMemorialState.Excavatable);
        var reward = memorial.Node.MemorialExcavateRewardNode;
        var before = StuffUtil.GetAmount(reward.StuffType, reward.StuffId);
        Select(memorial);
        Press("excavate");
        // The reward is read only after both buttons are gone, so the order has been handled by
        // then.
        Until(() => Seen("excavate") is null && Seen("restore") is null);
        Assert.Equal(before + reward.StuffAmount, StuffUtil.GetAmount(reward.StuffType, reward.StuffId));

        Select(memorial);
        Press("restore");
        Press("send");
        Until(() => Seen("MemorialProgress") is not null, MaxTripSeconds);
        Until(() => memorial.State == EMemorialState.Deactive, MaxTripSeconds);
        Until(() => Seen("MemorialProgress") is null);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Waking_a_second_one_of_a_kind_brings_its_buff()
    {
        var memorial = Nearest(EMemorialState.Deactive);
        var kind = memorial.Node.TemplateId;
        float Buff() => StatManager.Instance.GetStatValue(memorial.Node.StatDataList[1].StatId).GetFloatValue();
        var before = Buff();
        // One of the kind has to be awake already, which alone gives level 0. Waking this one
        // makes it level 1.
        Assert.Equal(0, Memorials.GetMemorialActivationLevel(kind));
        Select(memorial);
        Press("wake");
        Press("send");
        Until(() => Memorials.GetMemorialActivationLevel(kind) == 1, MaxTripSeconds);
        Until(() => Buff() > before);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_locked_kind_stays_awake_when_too_many_wake_and_a_pick_that_was_taken_back_is_not_sent()
    {
        var awake = Nearest(EMemorialState.Active);
        UIManager.Instance.OpenPopupAsync("UIMemorialInfoPopup");
        Press("lock");
        Press("pick");
        Press("close");
        // The popup was closed without confirming, so Told must still name the popup and not a
        // lock.
        Assert.Equal("UIMemorialInfoPopup", Told);
        Press("lock");
        // The first toggle has to belong to the kind of the awake memorial, or the wait below
        // fails.
        Fingers.Tap(Seen("kinds")!.FindAllBelow<Toggle>()[0].Owner!);
        Press("confirm");
        Until(() => Memorials.IsMemorialDeactivationLocked(awake.Node.TemplateId));

        Cheat("MemorialWake", "20");
        Until(() => Memorials.GetTotalActivationCount() == 12);
        // Twenty are woken but 12 may stay awake. The extra second shows that the count holds and
        // the locked one is not put to sleep later.
        Runtime.Run(1, 1 / 30d);
        Assert.Equal((12, EMemorialState.Active), (Memorials.GetTotalActivationCount(), awake.State));
        Assert.Equal("", Errors());
    }
}
