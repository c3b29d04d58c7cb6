using System.Collections.Concurrent;
using System.Reflection;

namespace DataCenter;

/// <summary>Searches a table for nodes of one type. It uses reflection, which is slow, so it is only for tools.</summary>
internal static class NodeTree
{
    private static readonly ConcurrentDictionary<Type, (PropertyInfo Member, Type Node)[]> Members = [];

    /// <summary>Whether a root of this type can be or contain a node of the type `wanted`.</summary>
    public static bool Holds(Type root, Type wanted) => Holds(root, wanted, []);

    /// <summary>
    /// Returns the first node that meets the condition. Of each node, only the first member that can contain such nodes is searched.
    /// </summary>
    public static T? FindFirst<T>(Node? node, Predicate<T> condition)
        where T : Node
    {
        if (node is null or T)
            return node is T found && condition(found) ? found : null;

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

    // Returns the members that are nodes or lists of nodes, in the order of their declaration. Dictionaries are left out, since they have
    // the same rows as the lists.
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
