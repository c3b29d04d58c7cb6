using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>
/// What a path such as "GuideMission.Chapter.Quest@id" refers to: a table, the lists or nodes that lead to its rows, and a column.
/// </summary>
internal sealed class ReferencePath
{
    private string _table = "";
    private string[] _way = [];

    /// <summary>The class of the rows that the path leads to.</summary>
    public string Node { get; private set; } = "";

    /// <summary>
    /// The dictionary that finds a row by the path's column. Null when the rows have none; then the path only serves to check the sheets.
    /// </summary>
    public string? Map { get; private set; }

    public static ReferencePath? Find(string path, Compilation compilation)
    {
        var parts = path.Split('@');
        var elements = parts[0].Split('.');
        var type = compilation.GetTypeByMetadataName($"DataCenter.{elements[0]}.Root");
        var found = new ReferencePath { _table = elements[0], _way = new string[elements.Length - 1] };
        Column? last = null;
        for (var i = 1; i < elements.Length; i++)
        {
            var property = type is null
                ? null
                : Column
                    .Inherited(type)
                    .FirstOrDefault(member => member.Name == elements[i] + "List" || member.Name == elements[i] + "Node");
            if (property is null)
                return null;

            last = new Column(property);
            found._way[i - 1] = property.Name;
            type = (property.Type is IArrayTypeSymbol list ? list.ElementType : property.Type) as INamedTypeSymbol;
        }

        var column =
            type is null || last is null
                ? null
                : Column.Inherited(type).Select(member => new Column(member)).FirstOrDefault(member => member.Attribute == parts[1]);
        if (column is null)
            return null;

        found.Node = last!.Node!;
        found.Map = last.Kind switch
        {
            "List" when column.IsKey => last.Stem + "Map",
            "List" when column.IsIndex => last.Stem + "IndexMap",
            _ => null,
        };
        return found;
    }

    /// <summary>
    /// Writes the code that searches the row with this key. It goes through each list on the way, and returns the first row that is found.
    /// </summary>
    public string Search(string key)
    {
        var source = new StringBuilder();
        var at = "global::DataCenter.DataContext.Tables." + _table;
        var lists = 0;
        foreach (var member in _way.Take(_way.Length - 1))
        {
            at += "." + member;
            if (member.EndsWith("List"))
            {
                source.Append($"        foreach (var at{lists} in {at})\n");
                at = "at" + lists++;
            }
        }

        source.Append(
            lists == 0
                ? $"        return {at}.{Map}.TryGetValue({key}, out var found) ? found : null;\n"
                : $"            if ({at}.{Map}.TryGetValue({key}, out var found)) return found;\n        return null;\n"
        );
        return source.ToString();
    }
}
