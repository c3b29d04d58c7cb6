using System.Collections;
using System.Reflection;
using System.Text;
using System.Xml;

namespace Verdanth;

/// <summary>
/// Writes plain data objects as XML: an element for each object, named after its type, with an attribute for each simple field and a child
/// for everything else. Simple fields must be declared before the others, since attributes precede children. For tools; `XmlImporter` reads
/// the result back, except for arrays and for several fields with objects of one class.
/// </summary>
[Listed]
public static class XmlExporter
{
    private static readonly XmlWriterSettings Layout = new()
    {
        Indent = true,
        IndentChars = "\t",
        Encoding = new UTF8Encoding(true),
    };

    public static void ExportObjectToXml<T>(T target, string targetPath)
    {
        using var writer = XmlWriter.Create(targetPath, Layout);
        writer.WriteStartDocument();
        WriteElement(writer, target, typeof(T));
        writer.WriteEndDocument();
        writer.Flush();
    }

    public static string ToString(object? obj, Type objType)
    {
        using var text = new Utf8StringWriter();
        using (var writer = XmlWriter.Create(text, Layout))
        {
            writer.WriteStartDocument(true);
            WriteElement(writer, obj, objType);
            writer.WriteEndDocument();
        }
        return text.ToString();
    }

    public static void WriteElement(XmlWriter writer, object? obj, Type objType)
    {
        ArgumentNullException.ThrowIfNull(objType);
        writer.WriteStartElement(objType.Name.Split('`')[0]);
        if (TypeHelper.IsPrimitiveType(objType))
            writer.WriteString(obj?.ToString());
        else if (obj is not null)
            WriteFields(writer, obj, objType);
        writer.WriteEndElement();
    }

    private static void WriteFields(XmlWriter writer, object obj, Type objType)
    {
        foreach (var field in objType.GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            var value = field.GetValue(obj);
            if (TypeHelper.IsPrimitiveType(field.FieldType))
                writer.WriteAttributeString(field.Name, value?.ToString() ?? "");
            else if (value is IEnumerable items)
                WriteItems(writer, items);
            else if (value is not null)
                WriteElement(writer, value, field.FieldType);
        }
    }

    private static void WriteItems(XmlWriter writer, IEnumerable items)
    {
        foreach (var item in items)
            if (item is not null)
                WriteElement(writer, item, item.GetType());
    }

    /// <summary>A string writer that makes the XML declaration say UTF-8 and not UTF-16.</summary>
    public sealed class Utf8StringWriter : StringWriter
    {
        public override Encoding Encoding => Encoding.UTF8;
    }
}
