using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>
/// What each mission of the story asks for and what it pays, for a player who builds nothing else. The sums tell how much of the goods would
/// be left of the story's own, or has to come from elsewhere.
/// </summary>
internal static class StoryTable
{
    public static void Print(DataTables tables, TextWriter to)
    {
        var worth = new Worth(tables);
        var city = new Dictionary<EBuildingType, int>();
        var sums = Step.Goods.ToDictionary(static good => good, static _ => 0.0);
        var trained = 0L;
        to.WriteLine(
            $"| mission | waits | hourglasses | gems | {string.Join(" | ", Step.Goods.Select(static good => $"{good}: asked | paid | sum"))} |"
        );
        to.WriteLine($"|---|{string.Concat(Enumerable.Repeat("--:|", 3 + 3 * Step.Goods.Length))}");
        foreach (var chapter in tables.GuideMission.ChapterList)
        {
            foreach (var mission in chapter.QuestList)
            {
                var (seconds, price) = PriceOf(mission);
                Write(mission.Id, seconds, price, worth.Of(mission.QuestRewardList));
            }
            Write($"chapter {chapter.TemplateId}", 0, [], worth.Of(chapter.RewardList));
        }

        void Write(string what, double seconds, Dictionary<string, double> price, Dictionary<string, double> paid)
        {
            var hourglasses = paid.Where(static one => one.Key.StartsWith(Worth.Hourglass, StringComparison.Ordinal))
                .Sum(static one => one.Value);
            to.Write($"| {what} | {Words.Time(seconds)} | {Words.Time(hourglasses)} | {Words.Number(paid.GetValueOrDefault("Gem"))} |");
            foreach (var good in Step.Goods)
            {
                var (asked, got) = (price.GetValueOrDefault(good), paid.GetValueOrDefault(good));
                sums[good] += got - asked;
                to.Write($" {Words.Number(asked)} | {Words.Number(got)} | {Words.Number(sums[good])} |");
            }
            to.WriteLine();
        }

        (double Seconds, Dictionary<string, double> Price) PriceOf(DataCenter.GuideMission.QuestNode mission)
        {
            var price = new Dictionary<string, double>();
            var parameters = tables.Attainment.GetDataNode(mission.AttainmentId)!.ParameterList;
            if (parameters[0].Value is "BuildingLevel" or "BuildingCount")
            {
                var level = parameters[0].Value == "BuildingLevel" ? (int)mission.GoalAmount : 1;
                return (Raise(Enum.Parse<EBuildingType>(parameters[1].Value), level, price), price);
            }
            if (parameters[0].Value != "Trained")
                return (0, price);
            var order = new TrainingOrder(tables.Soldier.GetDataNode("Infantry_1")!, (int)(mission.GoalAmount - trained));
            trained = mission.GoalAmount;
            Add(price, order.Costs);
            return (order.GetSeconds(null, 0), price);
        }

        // With all that the level waits for.
        double Raise(EBuildingType type, int level, Dictionary<string, double> price)
        {
            var seconds = 0.0;
            while (city.GetValueOrDefault(type) < level)
            {
                var next = tables.BuildingLevel.GetDataNode(type, city.GetValueOrDefault(type) + 1)!;
                foreach (var need in next.BuildConditionList.Select(one => tables.BuildingLevel.GetDataNode(one.NeedBuildingLevelId)!))
                    seconds += Raise(need.BuildingType, need.Level, price);
                city[type] = next.Level;
                seconds += next.BuildTime;
                Add(price, next.BuildCostList);
            }
            return seconds;
        }

        static void Add(Dictionary<string, double> price, IEnumerable<IStuff> costs)
        {
            foreach (var cost in costs)
                price[cost.StuffId] = price.GetValueOrDefault(cost.StuffId) + cost.StuffAmount;
        }
    }
}
