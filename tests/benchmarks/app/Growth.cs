/*
 * Walks by reflection over what can be reached from the running runtime and from the static fields
 * of two assemblies, and adds up the sizes of the collections it meets under the field that holds
 * them. Tell prints the sums that lie well above those of its last call and keeps the new ones, so
 * the first call reports no growth. Within Count, Look reads fields, Walk parts values from
 * references, and Meet queues an object when it is first met, while `current` and `through` carry
 * along who holds it.
 */
using System.Collections;
using System.Reflection;
using Engine;

namespace Tests.Benchmarks;

/// <summary>Counts what the game's own collections hold, field by field, and names those that have grown since the last time.</summary>
internal static class Growth
{
    private const int Most = 25;
    private const int Least = 200;

    // Large things of which game and realm need one each: whoever holds a further one is named.
    private static readonly string[] Wholes = ["DataTables", "RealmHost", "Ground", "MapInfo", "GameManager", "UIManager"];

    private static Dictionary<string, long> _before = [];

    public static void Tell()
    {
        var now = Count();
        // Growth has to pass both bounds: from 5,000 to 5,400 is more than 200 but no tenth of
        // 5,400, so it is not told; from 5,000 to 5,600 is, as 600 exceeds 560.
        foreach (var (place, count) in now.OrderByDescending(static one => one.Value - _before.GetValueOrDefault(one.Key)).Take(Most))
            if (_before.Count > 0 && count - _before.GetValueOrDefault(place) is var more && more > Least && more > count / 10)
                Console.WriteLine($"| grown: {place} | {count - more} to {count} |");
        _before = now;
    }

    private static Dictionary<string, long> Count()
    {
        var counts = new Dictionary<string, long>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var holders = new Dictionary<object, (object? Owner, string Field)>(ReferenceEqualityComparer.Instance);
        object? current = null;
        var through = "";
        var open = new Queue<object>();
        open.Enqueue(Runtime.Current);
        foreach (
            var type in AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(static one => one.GetName().Name is "Verdanth" or "Engine")
                .SelectMany(static one => one.GetTypes())
        )
            if (!type.ContainsGenericParameters)
                Look(type, null, BindingFlags.Static);
        while (open.TryDequeue(out var one))
        {
            current = one;
            // Reflection does not give a base type's private fields through the derived type, so
            // each level is asked for its own.
            for (var type = one.GetType(); type is not null && type != typeof(object); type = type.BaseType)
                Look(type, one, BindingFlags.Instance);
            if (one is object?[] items)
                foreach (var item in items)
                    Meet(item);
            else if (one is Array array && array.GetType().GetElementType() is { IsPrimitive: false, IsEnum: false })
                foreach (var item in array)
                    Walk(item);
        }
        // The runtime is queued without a holder and may be met later through something it holds
        // itself, so a way could run in a circle; Take ends it.
        foreach (var whole in holders.Keys.Where(static one => Wholes.Contains(one.GetType().Name)))
            Console.WriteLine($"| {whole.GetType().Name} is held by | {string.Join(" < ", WayTo(whole).Take(Most))} |");
        return counts;

        IEnumerable<string> WayTo(object? held)
        {
            while (held is not null && holders.TryGetValue(held, out var holder))
            {
                yield return holder.Field;
                held = holder.Owner;
            }
        }

        void Look(Type type, object? owner, BindingFlags which)
        {
            foreach (var field in type.GetFields(which | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (field.FieldType.IsPointer || field.FieldType.IsByRef || field.FieldType.IsByRefLike || field.IsLiteral)
                    continue;
                var value = field.GetValue(owner);
                // This has to come before Walk, which marks the value as seen. A collection shared
                // by two fields is thus counted once, under the field that reached it first.
                if (value is ICollection { Count: > 0 } collection && !field.FieldType.IsArray && !seen.Contains(value))
                {
                    var place = $"{type.Name}.{field.Name}";
                    counts[place] = counts.GetValueOrDefault(place) + collection.Count;
                }
                through = $"{type.Name}.{field.Name}";
                Walk(value);
            }
        }

        // Values have fields too; they are looked through at once.
        void Walk(object? value)
        {
            if (value is null)
                return;
            var type = value.GetType();
            // Primitives must stay out: an Int32 has a field of its own type, and Look and Walk
            // would call each other without end.
            if (!type.IsValueType)
                Meet(value);
            else if (!type.IsPrimitive && !type.IsEnum && type.Namespace is not "System.Numerics")
                Look(type, value, BindingFlags.Instance);
        }

        void Meet(object? value)
        {
            if (value is null or string or Type or MemberInfo or Assembly or Thread or Module || !seen.Add(value))
                return;
            holders[value] = (current, through);
            open.Enqueue(value);
        }
    }
}
