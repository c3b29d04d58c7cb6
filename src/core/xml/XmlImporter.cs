/*
 * Rebuilds objects from XML by reflection, going down the element tree recursively. Attributes
 * fill public fields of the same name, while child elements are matched by type name, since the
 * exporter names elements after types. Values are parsed with the current culture, which must
 * match the one used for the export.
 */
using System.Collections;
using System.ComponentModel;
using System.Globalization;
using System.Xml.Linq;

namespace Verdanth;

/// <summary>Reads the files that `XmlExporter` writes. Fields that are not in the document keep the value from the constructor.</summary>
[Listed]
public static class XmlImporter
{
    public static T? ImportObjectFromXml<T>(string targetPath)
        where T : class => XDocument.Load(targetPath).Root is { } root ? ImportObjectFromXml(typeof(T), root) as T : null;

    public static object ImportObjectFromXml(Type type, XElement element)
    {
        // Reached for list items too: a `List<int>` with 4 and 7 is stored as two `Int32`
        // elements.
        if (TypeHelper.IsPrimitiveType(type))
            return Parse(type, element.Value);
        // Throws for a class without a public parameterless constructor.
        var result = Activator.CreateInstance(type)!;
        foreach (var attribute in element.Attributes())
            if (type.GetField(attribute.Name.LocalName) is { } field)
                field.SetValue(result, Parse(field.FieldType, attribute.Value));
        // List items have no enclosing element, so equal names are gathered first to fill one
        // list.
        foreach (var group in element.Elements().GroupBy(child => child.Name.LocalName))
            ImportChildren(result, group.Key, [.. group]);
        return result;
    }

    private static void ImportChildren(object target, string typeName, List<XElement> children)
    {
        if (TypeHelper.FindFieldByTypeName(target.GetType(), typeName) is not { } field)
            return;
        if (TypeHelper.IsGenericListType(field.FieldType))
        {
            var itemType = field.FieldType.GetGenericArguments()[0];
            var list = (IList)Activator.CreateInstance(field.FieldType)!;
            foreach (var child in children)
                list.Add(ImportObjectFromXml(itemType, child));
            // Replaces any list that the constructor made, including its items.
            field.SetValue(target, list);
        }
        else if (children.Count == 1)
            field.SetValue(target, ImportObjectFromXml(field.FieldType, children[0]));
    }

    // Uses type converters, since `Convert.ChangeType` can read neither enumerations nor time spans.
    private static object Parse(Type type, string text) =>
        type == typeof(string) ? text : TypeDescriptor.GetConverter(type).ConvertFromString(null, CultureInfo.CurrentCulture, text)!;
}
