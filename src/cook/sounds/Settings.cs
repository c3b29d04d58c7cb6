/*
 * Turns the attributes of one XML element into checked values, and faults into exceptions that
 * carry a line and column. `Number` and `Choice` both read through `Text`, which notes each name
 * it is asked for in `_known`. `End` compares the element's attributes with those names, so it
 * must run after the last read.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Cook.Sounds;

/// <summary>Reads the attributes of an element. An attribute that nothing has read is a fault, which `End` throws.</summary>
public sealed class Settings(XElement element)
{
    private readonly HashSet<string> _known = [];

    public double Number(string name, double usual, double least, double most)
    {
        if (Text(name) is not { } text)
            return usual;
        // Text of zeros alone, such as `0.00`, counts as 0 even where `Fraction` gives null.
        var isZero = text.Trim('-', '0', '.').Length == 0;
        var size = NoteText.Fraction(text.TrimStart('-')) ?? (isZero ? 0 : null);
        // The sign was cut off before `Fraction` and returns here: `-6` becomes 6, then -6. A null
        // stays null, fails the pattern below and ends in the same fault as a number out of range.
        var signed = text.StartsWith('-') ? -size : size;
        if (signed is { } number && number >= least && number <= most)
            return number;
        throw Fault(name, $"{name} must be a number from {Show(least)} to {Show(most)}, not '{text}'");
    }

    public T Choice<T>(string name, T usual)
        where T : struct, Enum
    {
        if (Text(name) is not { } text)
            return usual;
        // `TryParse` also takes digits, such as `99`, so `IsDefined` rejects values that have no
        // name.
        return Enum.TryParse<T>(text, ignoreCase: true, out var value) && Enum.IsDefined(value)
            ? value
            : throw Fault(name, $"{name} must be one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}, not '{text}'");
    }

    public string? Text(string name)
    {
        // Notes the name even if the attribute is absent, so that the fault in `End` can list it.
        _known.Add(name);
        return element.Attribute(name)?.Value.Trim();
    }

    /// <summary>Throws a fault if there is an attribute that nothing has read. Call it after reading all others.</summary>
    public void End()
    {
        foreach (var attribute in element.Attributes())
            if (!_known.Contains(attribute.Name.LocalName))
                throw Fault(
                    attribute.Name.LocalName,
                    $"{element.Name.LocalName} has no {attribute.Name.LocalName}, but {string.Join(", ", _known)}"
                );
    }

    public SoundFault Fault(string attribute, string cause) => At((XObject?)element.Attribute(attribute) ?? element, cause);

    public static SoundFault At(XObject where, string cause) =>
        new(((IXmlLineInfo)where).LineNumber, ((IXmlLineInfo)where).LinePosition, cause);

    private static string Show(double number) => number.ToString("0.###", CultureInfo.InvariantCulture);
}
