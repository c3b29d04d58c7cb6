using NetworkMessage;
using Xunit;

namespace Tests.Net;

public class FuzzTests
{
    // Each byte of a frame may cost this much memory: a list of small records takes a few times their bytes.
    private const int MemoryPerByte = 40;

    private const int Rounds = 60;

    /// <summary>
    /// Random and damaged bodies of every message: none crashes, hangs or takes memory that its size does not justify. FUZZ_SEED tries
    /// others.
    /// </summary>
    [Fact]
    public void AnyBytesAreTakenWholeOrRefused()
    {
        int seed = int.Parse(Environment.GetEnvironmentVariable("FUZZ_SEED") ?? "1");
        var samples = new Samples(seed);
        var random = new Random(seed);
        long taken = 0,
            refused = 0;
        foreach (var info in MessageRegistry.All)
        {
            var body = Samples.Bytes(samples.Make(info));
            for (int round = 0; round < Rounds; round++)
            {
                var damaged = Damage(body, random);
                string told = $"seed {seed}, {info.Name} of {damaged.Length} bytes {Convert.ToHexString(damaged)}";
                if (IsTaken(damaged, info, told))
                    taken++;
                else
                    refused++;
                // The runtime grows tables of its own, once, at the cost of whichever thread fills them. A reader's waste repeats.
                long cost = Math.Min(CostOfReading(damaged, info), CostOfReading(damaged, info));
                Assert.True(cost <= 4096 + MemoryPerByte * damaged.Length, $"{cost} bytes of memory for {told}");
            }
        }
        Assert.True(taken > 1000 && refused > 1000);
    }

    private static bool IsTaken(byte[] body, MessageInfo info, string told)
    {
        try
        {
            bool isTaken = MessageReader.TryRead(body, info.Prefix, out var message, out var fault);
            Assert.True(isTaken ? message != null && fault == null : message == null && fault != null, told);
            return isTaken;
        }
        catch (Exception e) when (e is not Xunit.Sdk.XunitException)
        {
            throw new InvalidOperationException(told, e);
        }
    }

    private static long CostOfReading(byte[] body, MessageInfo info)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        MessageReader.TryRead(body, info.Prefix, out _, out _);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private static byte[] Damage(byte[] body, Random random)
    {
        var damaged = random.Next(5) == 0 ? new byte[random.Next(2, 300)] : [.. body, .. new byte[random.Next(2) * random.Next(100)]];
        if (damaged.Length != body.Length && random.Next(2) == 0)
            random.NextBytes(damaged);
        for (int i = random.Next(4); i > 0 && damaged.Length > 2; i--)
        {
            int at = random.Next(2, damaged.Length);
            if (random.Next(2) == 0)
                damaged[at] = (byte)random.Next();
            else
                BitConverter.TryWriteBytes(damaged.AsSpan(at), Extremes[random.Next(Extremes.Length)]);
        }
        body.AsSpan(0, 2).CopyTo(damaged);
        return damaged[..random.Next(2, damaged.Length + 1)];
    }

    private static readonly int[] Extremes = [int.MinValue, int.MaxValue, -1, 0, 1, 3, 100, 70000, 1 << 28];
}
