/*
 * Tests the copying of records, the lists that hold them, a few rule helpers and the JSON form of
 * mail documents. The two broad tests walk RecordRegistry, let Samples fill each chosen type with
 * seeded random values, and compare Samples.Bytes before and after a clone or a JSON round trip.
 * Those bytes come from reflection over public fields, so a field that a copy forgets shows up as
 * a difference. The other tests build small values by hand and share no state.
 */
using System.Reflection;
using NetworkMessage;
using OBase.SharedRule;
using OBase.Type;
using Xunit;

namespace Tests.Net;

public class CopyTests
{
    [Fact]
    public void EveryCopyIsOfItsKindAndWhole()
    {
        var samples = new Samples(3);
        foreach (var info in RecordRegistry.All.Where(info => typeof(ICustomCloneable).IsAssignableFrom(info.Type)))
        {
            // For a tagged record Make may pick a derived type, so the checks below use
            // record.GetType() rather than info.Type.
            var record = samples.Make(info.Type);
            // Left out on purpose: warnings are made from received summaries only.
            if (record is FieldObjectSummaryData summary)
                summary.targetOnMeDetail.Clear();
            var copy = ((ICustomCloneable)record).Clone();
            // Clone is called through the interface, so only the runtime type can reveal a derived
            // record that was cloned as its base.
            Assert.Equal(record.GetType(), copy.GetType());
            Assert.Equal(Samples.Bytes(record), Samples.Bytes(copy));
            // DeclaredOnly finds just the CopyTo that the type itself declares. A type that merely
            // inherits one has had its clone checked and is skipped here.
            if (
                record.GetType().GetMethod("CopyTo", BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.Instance)
                is not { } copyTo
            )
                continue;
            var target = Activator.CreateInstance(record.GetType())!;
            copyTo.Invoke(record, [target]);
            // Copying a record onto itself must change nothing. A CopyTo that cleared its target's
            // lists before reading the source would empty the record here, and the comparison with
            // the target filled one step earlier would fail.
            copyTo.Invoke(record, [record]);
            Assert.Equal(Samples.Bytes(record), Samples.Bytes(target));
        }
    }

    [Fact]
    public void ACopyOwnsItsRecordsAndLists()
    {
        // The nested braces call Add on the list that the new TroopData already has; they do not
        // assign another list.
        var troop = new TroopData { soldierData = { new SoldierData { amount = 5 } } };
        troop.moveData.path.Add(new(1, 2));
        var copy = troop.Clone();
        troop.soldierData[0].amount = 9;
        troop.moveData.path.Clear();
        Assert.Equal(5, copy.soldierData[0].amount);
        Assert.Single(copy.moveData.path);

        var path = copy.moveData.path;
        // CopyTo refills the target's existing path list instead of replacing it. The source path
        // was cleared above, so the same instance goes from one point to none, and code that holds
        // a reference to it sees the change.
        troop.moveData.CopyTo(copy.moveData);
        Assert.Same(path, copy.moveData.path);
        Assert.Empty(path);
    }

    [Fact]
    public void ASharedListKeepsClonesUnlessItTakesACollection()
    {
        var soldier = new SoldierData { amount = 1 };
        var list = new SharedList<SoldierData> { soldier };
        // The cast selects the constructor that takes a collection, which keeps the given
        // instances, while the initializer above goes through Add, which stores clones. Raising
        // amount to 2 afterwards therefore shows in taken but not in list.
        var taken = new SharedList<SoldierData>((IEnumerable<SoldierData>)[soldier]);
        soldier.amount = 2;
        Assert.Equal(1, list[0].amount);
        Assert.Same(soldier, taken[0]);
        // Adding a list to itself must stop after the items it had at the start, so one item
        // becomes two.
        list.AddRange(list);
        Assert.Equal(2, list.Count);
    }

    [Fact]
    public void BitsBeginAtTheTopOfTheFirstByte()
    {
        // Index 0 is the highest bit of the first byte, so 0x01 sets index 7 and 0x80 in the
        // second byte sets index 8. The range runs from -1 to 100 while only 16 bits are stored:
        // negative indexes, those past the stored bytes and the one equal to bitSize must all read
        // as false without throwing.
        var bits = new BitCollection { rawValue = [0x01, 0x80], bitSize = 100 };
        Assert.Equal([7, 8], Enumerable.Range(-1, 102).Where(bits.Get));
        // Bit 8 is still set in rawValue, but bitSize now ends the valid indexes at 7.
        bits.bitSize = 8;
        Assert.False(bits.Get(8));
    }

    [Fact]
    public void OccupiedCellsComeColumnByColumn()
    {
        // Bit i stands for the cell at x + i % size, y + i / size. With size 2, bits 0 and 3 give
        // (10, 20) and (11, 21), and bit 1 in the next check gives (11, 20).
        Assert.Equal(
            [new(10, 20), new(11, 21)],
            new OccupationFlags
            {
                size = 2,
                baseIndex = new(10, 20),
                flags = 0b1001,
            }.GetIndexes()
        );
        Assert.Equal(
            [new(11, 20)],
            new OccupationFlags
            {
                size = 2,
                baseIndex = new(10, 20),
                flags = 0b0010,
            }.GetIndexes()
        );
        // With all 32 flag bits set, only the 3 × 3 cells count; the bits above the ninth are
        // ignored.
        Assert.Equal(
            9,
            new OccupationFlags { size = 3, flags = -1 }
                .GetIndexes()
                .Count
        );
        // A size left at zero covers no cell, whatever the flags say.
        Assert.Empty(new OccupationFlags { flags = -1 }.GetIndexes());
    }

    [Fact]
    public void RanksHoldTheirRights()
    {
        // Rights do not simply grow with rank: the leader may disband the alliance but not quit
        // it. None and the undefined value 200 are denied rather than causing an exception.
        Assert.True(EAllianceMemberRank.Leader.GetAllianceContentAuthority(EAllianceAuthority.AllianceDisband));
        Assert.False(EAllianceMemberRank.Leader.GetAllianceContentAuthority(EAllianceAuthority.AllianceQuit));
        Assert.False(EAllianceMemberRank.Rank1.GetAllianceContentAuthority(EAllianceAuthority.AllianceMailSend));
        Assert.True(EAllianceMemberRank.Rank2.GetAllianceContentAuthority(EAllianceAuthority.AllianceMailSend));
        Assert.False(EAllianceMemberRank.None.GetAllianceContentAuthority(EAllianceAuthority.AllianceQuit));
        Assert.False(((EAllianceMemberRank)200).GetAllianceContentAuthority(EAllianceAuthority.AllianceQuit));
    }

    [Fact]
    public void EqualStatsTellTheSame()
    {
        var stat = new StatData
        {
            templateId = 1,
            value = "5",
            reason = EStatReason.Item,
        };
        Assert.Equal(
            stat,
            new StatData
            {
                templateId = 1,
                value = "5",
                reason = EStatReason.Item,
            }
        );
        Assert.NotEqual(
            stat,
            new StatData
            {
                templateId = 1,
                value = "5",
                reason = EStatReason.Vip,
            }
        );
    }

    [Fact]
    public void GodPowerAddsUp()
    {
        var commanders = new CommanderGPBuilder();
        for (int i = 0; i < 2; i++)
            commanders.Add(new CommanderGodPower(100, 20, 3, 4, 5));
        // One commander counts 100 + 20 + 3 + 4 + 5 = 132, and the builder sums both: 264.
        Assert.Equal(264, commanders.GetGodPower());
    }

    [Fact]
    public void MailDocumentsNeverLackATextListOrRecord()
    {
        // The document is deliberately uneven: a null record, a null name, an enum given once as a
        // number and once by name, and a long written as a string. Reading must turn the nulls
        // into an empty record and an empty string.
        Assert.True(
            SchemaJson.TryRead<LocalSummaryLogSchema>(
                """{"position":{"X":1.5,"Y":2},"me":null,"opponent":{"name":null,"result":1,"npcReward":{"stuffs":[{"amount":"7","type":"Item"}]}}}""",
                out var log,
                out _
            )
        );
        Assert.Equal(
            (1.5f, EBattleResult.Win, "", 7L, EStuffType.Item),
            (
                log.position.X,
                log.opponent.result,
                log.opponent.name,
                log.opponent.npcReward.stuffs[0].amount,
                log.opponent.npcReward.stuffs[0].type
            )
        );
        // me was null in the JSON, yet its nested record and list can be reached without a null
        // check.
        Assert.Empty(log.me.cityLoot.lootData);
        Assert.False(SchemaJson.TryRead<PersonalMailSchema>("{\"title\":", out _, out var fault));
        Assert.NotNull(fault);

        var samples = new Samples(4);
        foreach (var info in RecordRegistry.All.Where(info => info.Type.Name.EndsWith("Schema")))
        {
            var record = (SharedRecord)samples.Make(info.Type);
            var json = (string)typeof(SchemaJson).GetMethod("Write")!.MakeGenericMethod(record.GetType()).Invoke(null, [record])!;
            // Invoke writes out parameters back into this array, so after the call index 1 holds
            // the record and index 2 the fault text.
            object?[] arguments = [json, null, null];
            Assert.True(
                (bool)typeof(SchemaJson).GetMethod("TryRead")!.MakeGenericMethod(record.GetType()).Invoke(null, arguments)!,
                (string?)arguments[2]
            );
            Assert.Equal(Samples.Bytes(record), Samples.Bytes(arguments[1]!));
        }
    }
}
