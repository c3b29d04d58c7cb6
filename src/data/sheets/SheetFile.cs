/*
 * Turns a sheet's XML into a tree of SheetElement whose formulas are worked out, ready for
 * SheetReader. Parse first copies the whole document into a raw tree. WorkOut and Add then walk
 * that tree and build a second one, carrying the variables of the enclosing `Repeat` elements down
 * with them. The two call each other: WorkOut makes one element and hands its children to Add,
 * which drops, keeps or multiplies them. Faults in formulas and ranges go to the shared list of
 * findings and the walk goes on, while broken XML ends the read with null.
 */
using System.Xml;

namespace DataCenter;

/// <summary>Reads a sheet, evaluates its formulas, and replaces each `Repeat` by the rows that it makes.</summary>
internal sealed class SheetFile
{
    /// <summary>
    /// The limit is on the difference between the ends, so "1..100000" (99,999) passes and
    /// "1..100001" (100,000) is reported.
    /// </summary>
    private const int MostRepeats = 100_000;

    private readonly string _path;
    private readonly FormulaBook _formulas;
    /// <summary>
    /// The caller's own list, only added to here, so one list can gather the findings of many
    /// sheets.
    /// </summary>
    private readonly List<Finding> _findings;

    private SheetFile(string path, FormulaBook formulas, List<Finding> findings)
    {
        _path = path;
        _formulas = formulas;
        _findings = findings;
    }

    /// <summary>Returns null when the file is missing or is no XML; `findings` then tells why.</summary>
    public static SheetElement? Read(string path, FormulaBook formulas, List<Finding> findings)
    {
        if (!File.Exists(path))
        {
            findings.Add(new Finding(path, 0, 0, "this sheet is missing; an empty root element is enough"));
            return null;
        }

        using var text = new StreamReader(path);
        return Read(text, path, formulas, findings);
    }

    /// <summary>
    /// The caller still owns `text`: an XmlReader leaves its input open by default.
    /// </summary>
    public static SheetElement? Read(TextReader text, string path, FormulaBook formulas, List<Finding> findings)
    {
        try
        {
            using var xml = XmlReader.Create(
                text,
                new XmlReaderSettings
                {
                    IgnoreComments = true,
                    IgnoreWhitespace = true,
                    DtdProcessing = DtdProcessing.Prohibit,
                }
            );
            // Skips the XML declaration, so that Parse starts on the root element, as it requires.
            xml.MoveToContent();
            var root = Parse(xml, path);
            // The root goes straight to WorkOut, not through Add, so neither a `when` nor the name
            // `Repeat` has an effect on it.
            return new SheetFile(path, formulas, findings).WorkOut(root, new Variables(null, "", default));
        }
        catch (XmlException e)
        {
            // XmlException appends the position to its message. It is cut out because the finding
            // already carries it.
            findings.Add(
                new Finding(path, e.LineNumber, e.LinePosition, e.Message.Replace($" Line {e.LineNumber}, position {e.LinePosition}.", ""))
            );
            return null;
        }
    }

    private static SheetElement Parse(XmlReader xml, string path)
    {
        // A live view of the reader: its numbers move with each step, so they are copied at the
        // node they belong to.
        var place = (IXmlLineInfo)xml;
        var element = new SheetElement(path, xml.Name, place.LineNumber, place.LinePosition);
        // Must be read before the move to the attributes, where the reader no longer stands on the
        // element. An element such as <a/> has no end tag, so without this the loop below would
        // swallow its siblings.
        var isEmpty = xml.IsEmptyElement;
        while (xml.MoveToNextAttribute())
        {
            if (!xml.Name.StartsWith("xmlns", StringComparison.Ordinal))
                element.Attributes.Add(new SheetAttribute(xml.Name, xml.Value, place.LineNumber, place.LinePosition));
        }

        // A nested Parse stops on its own end tag, or on its empty element, so the next Read
        // reaches the following sibling.
        while (!isEmpty && xml.Read() && xml.NodeType != XmlNodeType.EndElement)
        {
            if (xml.NodeType == XmlNodeType.Element)
                element.Children.Add(Parse(xml, path));
            else
            {
                throw new XmlException(
                    $"text has no place in '{element.Name}'; values are attributes",
                    null,
                    place.LineNumber,
                    place.LinePosition
                );
            }
        }

        return element;
    }

    /// <summary>
    /// Builds a new element and leaves `source` as it was, since a `Repeat` works out the same
    /// source once for each round.
    /// </summary>
    private SheetElement WorkOut(SheetElement source, Variables variables)
    {
        var element = new SheetElement(_path, source.Name, source.Line, source.Column, variables.ToString());
        foreach (var attribute in source.Attributes)
        {
            // `when` has done its work in Add. If it were kept, SheetReader would report it as an
            // unknown column.
            if (attribute.Name != "when")
                element.Attributes.Add(attribute with { Value = Fill(attribute, variables) });
        }

        foreach (var child in source.Children)
            Add(element, child, variables);

        return element;
    }

    private void Add(SheetElement parent, SheetElement source, Variables variables)
    {
        // Tested before a `Repeat` is expanded, with the outer variables only. A condition on the
        // repeated variable therefore belongs on the child, where it is tested in each round.
        foreach (var attribute in source.Attributes)
        {
            if (attribute.Name == "when" && !IsTrue(attribute, variables))
                return;
        }

        if (source.Name != "Repeat")
        {
            parent.Children.Add(WorkOut(source, variables));
            return;
        }

        // The children join `parent` directly, so the `Repeat` itself vanishes: n="1..2" around A
        // and B gives A, B, A, B. A nested `Repeat` sees the variables of this round, because Add
        // calls itself.
        foreach (var round in Rounds(source, variables))
        {
            foreach (var child in source.Children)
                Add(parent, child, round);
        }
    }

    // Returns the variables of each repetition. Each attribute of a `Repeat` is a variable with one value for each repetition, or with a
    // single value for all.
    private IEnumerable<Variables> Rounds(SheetElement repeat, Variables outer)
    {
        var names = new List<string>();
        var values = new List<FormulaValue[]>();
        foreach (var attribute in repeat.Attributes)
        {
            if (attribute.Name != "when")
            {
                names.Add(attribute.Name);
                // Filled with `outer`, so one variable of a `Repeat` cannot be used to compute
                // another of the same `Repeat`.
                values.Add(ValuesOf(attribute with { Value = Fill(attribute, outer) }));
            }
        }

        // Max throws on an empty list, hence the case for a `Repeat` without variables, which
        // makes no rows.
        var rounds = values.Count == 0 ? 0 : values.Max(list => list.Length);
        for (var column = 0; column < values.Count; column++)
        {
            if (values[column].Length != 1 && values[column].Length != rounds)
            {
                _findings.Add(
                    new Finding(
                        _path,
                        repeat.Line,
                        repeat.Column,
                        $"'{names[column]}' has {values[column].Length} values where another has {rounds}"
                    )
                );
                yield break;
            }
        }

        for (var round = 0; round < rounds; round++)
        {
            var variables = outer;
            // With n="1..3" and kind="a", there are three rounds, and `kind` gives its value 0 in
            // each of them.
            for (var column = 0; column < values.Count; column++)
                variables = new Variables(variables, names[column], values[column][values[column].Length == 1 ? 0 : round]);

            yield return variables;
        }
    }

    // Reads a range such as "1..10", or values with spaces between them.
    private FormulaValue[] ValuesOf(SheetAttribute attribute)
    {
        var dots = attribute.Value.IndexOf("..", StringComparison.Ordinal);
        // "1..10" splits at index 1 into 1 and 10. If either side is no integer, the text is read
        // as plain values below.
        if (dots > 0 && int.TryParse(attribute.Value[..dots], out var first) && int.TryParse(attribute.Value[(dots + 2)..], out var last))
        {
            // Subtracts as long, because the ends can be further apart than an int can hold. A
            // range that counts down, such as "5..4", gives -1 and is reported.
            if (last - (long)first is >= 0 and < MostRepeats)
                return [.. Enumerable.Range(first, last - first + 1).Select(number => new FormulaValue(number))];

            _findings.Add(new Finding(_path, attribute.Line, attribute.Column, $"'{attribute.Value}' is no range to count through"));
            return [];
        }

        return [.. attribute.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Select(FormulaValue.Of)];
    }

    private bool IsTrue(SheetAttribute condition, Variables variables)
    {
        try
        {
            return _formulas.Evaluate(condition.Value, variables).IsTrue;
        }
        catch (FormatException e)
        {
            Note(condition, variables, e);
            // A condition that cannot be evaluated leaves the element out; the finding tells why.
            return false;
        }
    }

    private string Fill(SheetAttribute attribute, Variables variables)
    {
        try
        {
            return attribute.Value.Contains('$') ? _formulas.Fill(attribute.Value, variables) : attribute.Value;
        }
        catch (FormatException e)
        {
            Note(attribute, variables, e);
            // Zero still reads as a number or as false, so such a column does not get a second
            // finding for the same fault.
            return "0";
        }
    }

    private void Note(SheetAttribute formula, Variables variables, FormatException fault) =>
        _findings.Add(
            new Finding(
                _path,
                formula.Line,
                formula.Column,
                $"{formula.Name}: {fault.Message}{(variables.ToString() is { Length: > 0 } values ? $" (for {values})" : "")}"
            )
        );
}
