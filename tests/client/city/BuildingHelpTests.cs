using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The hands over the buildings of an alliance's member.</summary>
public sealed class BuildingHelpTests : BootTest
{
    private sealed class Allies : global::Realm.Feature
    {
        protected override void Begin()
        {
            On<CS_ALLIANCE_SUPPORT_JOIN>((player, _) => player.Send(new SC_ALLIANCE_SUPPORT_JOIN()));
            On<CS_ALLIANCE_SUPPORT_REGISTER>(
                (player, message) =>
                {
                    var job = player.Part<global::Realm.TimeJobs>().Running[message.jobObjectId];
                    job.supportRegistered = true;
                    player.Send(new SC_CHANGE_TIME_JOB_DATA { updated = [job] });
                    player.Send(new SC_ALLIANCE_SUPPORT_REGISTER());
                }
            );
        }
    }

    protected override bool Grown => true;

    [Fact]
    public void One_hand_asks_for_help_and_the_other_gives_it()
    {
        StartGame();
        StartRealm(new Allies());
        Enter();
        Until(() => VillageManager.Instance.MyVillageInitialized);
        AllianceManager.Instance.Membership = (1, 1);
        var research = ResearchManager.Instance;
        _ = research.StartUpgrade(research.GetFirstResearchable()!, instant: false);
        Until(() => research.IsRunning);
        Runtime.Run(1, 0.1);
        Press("Promote_Academy");
        Until(() => research.RunningTimeJob!.SupportRegistered && Seen("Promote_Academy") is null);

        InRealm(player => player.Send(new SC_ALLIANCE_SUPPORT_ADD { supportRegisterId = 7 }));
        Until(() => Seen("Promote_SupportCenter") is not null);
        Assert.True(VillageManager.Instance.GetMyBuilding(EBuildingType.SupportCenter)!.OnBalloonTouch());
        Until(() => Seen("Promote_SupportCenter") is null);
        Assert.Equal("", Errors());
    }
}
