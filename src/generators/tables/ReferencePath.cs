using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>The way from a path such as "GuideMission.Chapter.Quest@id" to the map that holds its rows.</summary>
internal sealed class ReferencePath
{
    private string _table = "";
    private string[] _way = [];

    /// <summary>The class of the rows found there.</summary>
    public string Node { get; private set; } = "";

    /// <summary>The map by the named column; null when it has none, and the path only serves to check sheets.</summary>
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
            {
                return null;
            }

            last = new Column(property);
            found._way[i - 1] = property.Name;
            type = (property.Type is IArrayTypeSymbol list ? list.ElementType : property.Type) as INamedTypeSymbol;
        }

        var column =
            type is null || last is null
                ? null
                : Column.Inherited(type).Select(member => new Column(member)).FirstOrDefault(member => member.Attribute == parts[1]);
        if (column is null)
        {
            return null;
        }

        found.Node = last!.Node!;
        found.Map = last.Kind switch
        {
            "List" when column.IsKey => last.Stem + "Map",
            "List" when column.IsIndex => last.Stem + "IndexMap",
            _ => null,
        };
        return found;
    }

    /// <summary>Single nodes lie on the way; each list on it is gone through, and the first row found counts.</summary>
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
