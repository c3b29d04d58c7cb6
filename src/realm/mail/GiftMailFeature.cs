using DataCenter;

namespace Realm;

/// <summary>Sends a new player's first mails, and a gift for each new level of the temple.</summary>
public sealed class GiftMailFeature : Feature
{
    private const int GiftPerLevel = 500;

    // Up to this level of the temple, the gift has items that shorten waiting times.
    private const int LastWithHourglasses = 4;

    protected override void Begin() { }

    public override void Create(Player player)
    {
        Realm.Mail.SendNotice(
            player,
            new("From the royal post", "왕립 우체국에서"),
            new("How your mail works", "우편 이용 안내"),
            new(
                "Letters, reports of your troops and scouts, news of your alliance and gifts each have a tab of their own.\n\nOld mails are cleared away after a while, but gifts wait for you. Whatever you mark with the star is kept for good.",
                "편지, 부대와 정찰병의 보고, 동맹 소식, 선물은 저마다 다른 탭에 들어옵니다.\n\n오래된 우편은 사라지지만, 선물은 기다립니다. 별표를 한 우편은 계속 보관됩니다."
            )
        );
        Realm.Mail.SendNotice(
            player,
            new("Welcome to the kingdom", "왕국에 오신 것을 환영합니다"),
            new("A gift for the new governor", "새 영주님께 드리는 선물"),
            new(
                "Every great city began with one hearth. May these supplies keep yours burning.",
                "위대한 도시도 모두 화로 하나에서 시작했습니다. 이 물자로 불씨를 지키시기 바랍니다."
            ),
            Supplies(2)
        );
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple), Level: > 1 })
            Realm.Mail.Send(
                player,
                EMailCategory.Reward,
                EMailContentsType.TempleLevelReward,
                new TempleLevelRewardMailSchema { templeLevel = deed.Level },
                rewards: GiftFor(deed.Level)
            );
    }

    // Returns the gift for a level of the temple. From a certain level on it is half of what that level has cost.
    private List<StuffData> GiftFor(int temple) =>
        temple <= LastWithHourglasses
            ? Supplies(temple)
            :
            [
                .. Realm
                    .Tables.BuildingLevel.GetDataNode(EBuildingType.Temple, temple)!
                    .BuildCostList.Select(cost => Realm.ToStuff(cost.StuffType, cost.StuffId, cost.StuffAmount / 2)!),
            ];

    public List<StuffData> Supplies(int level) =>
        [
            StuffData.Of(ECurrencyType.Food, level * GiftPerLevel),
            StuffData.Of(ECurrencyType.Wood, level * GiftPerLevel),
            Realm.ToStuff(EStuffType.Item, "Accelerate_ALL_5M", level / 2)!,
        ];
}
