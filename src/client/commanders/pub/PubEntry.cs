namespace Verdanth.Entries;

/// <summary>Connects the pub, whose chests contain commanders, to its server messages and to the speech balloon above it.</summary>
internal sealed class PubEntry : GameFeature
{
    private static readonly BuildingPromotion Recruit = BuildingPromotion.Word("RecruitBtn", EButtonType.Pub);

    private static PubManager Pub => PubManager.Instance;

    protected override void Bind()
    {
        On<SC_PUB_CHEST_INFO>(message => Pub.OnChestInfo(message));
        On<SC_PUBMILEAGE_INIT>(message => Pub.OnPubMileageInfo(message.nextRewards));
        On<SC_PUBMILEAGE_REWARD>(message => Pub.OnPubMileageInfo(message.nextRewards));
    }

    public override void Start() =>
        BuildingBalloonManager.Instance.Promotions[EBuildingType.Pub] = static pub =>
            pub.Level > 0 && Pub.IsExistFreeBox.Value ? Recruit : null;
}
