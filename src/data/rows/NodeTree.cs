using System.Collections.Concurrent;
using System.Reflection;

namespace DataCenter;

/// <summary>Searches through a table by the type of its nodes. For tools: it looks at the classes themselves, and takes its time.</summary>
internal static class NodeTree
{
    private static readonly ConcurrentDictionary<Type, (PropertyInfo Member, Type Node)[]> Members = [];

    /// <summary>Whether nodes of a type are a root or occur below it.</summary>
    public static bool Holds(Type root, Type wanted) => Holds(root, wanted, []);

    /// <summary>Only the first member whose nodes can hold the type is searched.</summary>
    public static T? FindFirst<T>(Node? node, Predicate<T> condition)
        where T : Node
    {
        if (node is null or T)
        {
            return node is T found && condition(found) ? found : null;
        }

        var (member, _) = MembersOf(node.GetType()).FirstOrDefault(member => Holds(member.Node, typeof(T)));
        return member?.GetValue(node) switch
        {
            Node child => FindFirst(child, condition),
            Node[] rows => rows.Select(row => FindFirst(row, condition)).FirstOrDefault(found => found is not null),
            _ => null,
        };
    }

    private static bool Holds(Type root, Type wanted, HashSet<Type> seen) =>
        root == wanted || (seen.Add(root) && MembersOf(root).Any(member => Holds(member.Node, wanted, seen)));

    // Single nodes and lists, in declaration order; maps hold the same rows again.
    private static (PropertyInfo Member, Type Node)[] MembersOf(Type node) =>
        Members.GetOrAdd(
            node,
            static type =>
                [
                    .. type.GetProperties()
                        .Select(member =>
                            (member, type: member.PropertyType.IsArray ? member.PropertyType.GetElementType()! : member.PropertyType)
                        )
                        .Where(member => member.type.IsSubclassOf(typeof(Node))),
                ]
        );
}
