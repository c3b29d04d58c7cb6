using System.Globalization;
using DataCenter;
using NetworkMessage;
using Realm;

namespace Tests.Balance;

/// <summary>
/// Prints what each mission of the story asks for and pays, and how long a player who does nothing else waits for the fields before it can
/// begin. Raids, chests and sacks are left out, so other players have more.
/// </summary>
internal static class StoryTable
{
    /// <summary>A line of the table, for a mission or for the end of a chapter.</summary>
    public sealed record Line(int Chapter, string What)
    {
        /// <summary>Seconds until the mission's buildings and soldiers are ready.</summary>
        public double Work { get; set; }

        /// <summary>Seconds of waiting before that, until the fields have made the goods that the mission takes.</summary>
        public double Lack { get; set; }

        /// <summary>Seconds of the hourglasses that the mission pays.</summary>
        public double Hourglasses { get; set; }
        public Dictionary<string, double> Asked { get; } = [];
        public Dictionary<string, double> Paid { get; set; } = [];

        /// <summary>The goods that are left once the reward is claimed.</summary>
        public Dictionary<string, double> Left { get; set; } = [];
    }

    // The time for reading a mission, going there and looking around.
    private const int MissionSeconds = 60;
    private const int Hour = 3600;

    public static void Print(DataTables tables, TextWriter to)
    {
        to.WriteLine("The story alone, without raids, chests and sacks.");
        to.WriteLine(
            $"| mission | waits | lacks goods for | hourglasses | gems | {string.Join(" | ", Step.Goods.Select(static good => $"{good}: asked | paid | left"))} |"
        );
        to.WriteLine($"|---|{string.Concat(Enumerable.Repeat("--:|", 4 + 3 * Step.Goods.Length))}");
        foreach (var line in Play(tables))
        {
            var (work, lack, hourglasses) = (Words.Time(line.Work), Words.Time(line.Lack), Words.Time(line.Hourglasses));
            to.Write($"| {line.What} | {work} | {lack} | {hourglasses} | {Words.Number(line.Paid.GetValueOrDefault("Gem"))} |");
            foreach (var good in Step.Goods)
                to.Write(
                    $" {Words.Number(line.Asked.GetValueOrDefault(good))} | {Words.Number(line.Paid.GetValueOrDefault(good))} | {Words.Number(line.Left[good])} |"
                );
            to.WriteLine();
        }
    }

    /// <summary>All missions in the story's order.</summary>
    public static IEnumerable<Line> Play(DataTables tables)
    {
        var worth = new Worth(tables);
        var city = KeenPlayer.FirstBuildings.ToDictionary(static type => type, static _ => 1);
        var store = worth.Of(KeenPlayer.FirstThings);
        var known = new Dictionary<string, DataCenter.ResearchLevel.DataNode>();
        var (trained, researched, hourglasses) = (0, 0, 0.0);
        foreach (var chapter in tables.GuideMission.ChapterList)
        {
            foreach (var mission in chapter.QuestList)
            {
                var line = new Line(chapter.TemplateId, mission.Id);
                Do(mission, line);
                Harvest(MissionSeconds);
                Claim(line, mission.QuestRewardList);
                yield return line;
            }
            var end = new Line(chapter.TemplateId, $"chapter {chapter.TemplateId}");
            Claim(end, chapter.RewardList);
            yield return end;
        }

        void Claim(Line line, IReadOnlyCollection<IStuff> rewards)
        {
            var isHourglass = (KeyValuePair<string, double> one) => one.Key.StartsWith(Worth.Hourglass, StringComparison.Ordinal);
            line.Hourglasses = worth.Of(rewards).Where(isHourglass).Sum(static one => one.Value);
            hourglasses += line.Hourglasses;
            line.Paid = worth.Of(rewards.Where(static one => one.StuffType == EStuffType.Currency));
            foreach (var (good, amount) in line.Paid)
                store[good] = store.GetValueOrDefault(good) + amount;
            line.Left = new(store);
        }

        void Do(DataCenter.GuideMission.QuestNode mission, Line line)
        {
            var parameters = tables.Attainment.GetDataNode(mission.AttainmentId)!.ParameterList;
            switch (parameters[0].Value)
            {
                case "BuildingLevel":
                    Raise(Enum.Parse<EBuildingType>(parameters[1].Value), (int)mission.GoalAmount, line);
                    break;
                case "BuildingCount":
                    var first = tables.BuildingLevel.GetDataNode(Enum.Parse<EBuildingType>(parameters[1].Value), 1)!;
                    Pay(line, first.BuildCostList, first.BuildTime);
                    city.TryAdd(first.BuildingType, 1);
                    break;
                case "Trained":
                    while (trained < mission.GoalAmount)
                        Train(line);
                    break;
                case "Researched":
                    while (researched < mission.GoalAmount)
                        Study(line);
                    break;
            }
        }

        // Trains as many soldiers as one order can have, which the barracks' window proposes.
        void Train(Line line)
        {
            var barracks = tables.BuildingLevel.GetDataNode(EBuildingType.InfantryTraining, city[EBuildingType.InfantryTraining]);
            var order = new TrainingOrder(tables.Soldier.GetDataNode("Infantry_1")!, TrainingOrder.LimitOf(barracks));
            Pay(line, order.Costs, order.GetSeconds(null, 0));
            trained += order.Amount;
        }

        // Researches the first subject that is open, which the academy proposes.
        void Study(Line line)
        {
            var next = KeenPlayer.Researchable(tables, city.GetValueOrDefault, known).MinBy(static row => row.TemplateId)!;
            Pay(line, next.ResearchCostList, next.ResearchTime);
            known[next.ResearchId] = next;
            researched++;
        }

        // Raises a building to this level, after everything that the level needs.
        void Raise(EBuildingType type, int level, Line line)
        {
            while (city.GetValueOrDefault(type) < level)
            {
                var next = tables.BuildingLevel.GetDataNode(type, city.GetValueOrDefault(type) + 1)!;
                foreach (var need in next.BuildConditionList.Select(one => tables.BuildingLevel.GetDataNode(one.NeedBuildingLevelId)!))
                    Raise(need.BuildingType, need.Level, line);
                Pay(line, next.BuildCostList, next.BuildTime);
                city[type] = next.Level;
            }
        }

        void Pay(Line line, IReadOnlyCollection<IStuff> costs, double seconds)
        {
            var lack = costs.Max(cost => Math.Max(0, cost.StuffAmount - store[cost.StuffId]) / HourlyOf(cost.StuffId) * Hour);
            line.Lack += lack;
            Harvest(lack);
            foreach (var cost in costs)
            {
                store[cost.StuffId] -= cost.StuffAmount;
                line.Asked[cost.StuffId] = line.Asked.GetValueOrDefault(cost.StuffId) + cost.StuffAmount;
            }
            line.Work += seconds;
            var skipped = Math.Min(hourglasses, seconds);
            hourglasses -= skipped;
            Harvest(seconds - skipped);
        }

        void Harvest(double seconds)
        {
            foreach (var good in Step.Goods)
                store[good] += HourlyOf(good) * seconds / Hour;
        }

        // How much of a good the story's one field makes in an hour. Without a field this is 1, so that the wait is as good as endless.
        double HourlyOf(string good)
        {
            const double Nothing = 1;
            var field = KeenPlayer.MakerOf(good);
            var made = tables
                .BuildingLevel.GetDataNode(field, city.GetValueOrDefault(field))
                ?.StatDataList.First(one => one.StatId == $"Production_{good}");
            return made is null ? Nothing : double.Parse(made.StatValue, CultureInfo.InvariantCulture);
        }
    }
}
