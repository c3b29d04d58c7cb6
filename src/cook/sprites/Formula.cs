using System.Globalization;
using System.Text;

namespace Cook.Sprites;

/// <summary>
/// Fills the braces of an attribute: `{roof}`, `{w * 2}`, `{shade(roof, 74)}`, `{age > 2 ? gold : clay}`.
/// Values are texts; those that read as numbers can be calculated with. `docs/content.md` lists the functions.
/// </summary>
public ref struct Formula
{
    // The light comes from the upper left: what the three visible faces of a solid get of its colour, in percent.
    private const double TopLight = 112,
        LeftLight = 98,
        RightLight = 74;

    private readonly ReadOnlySpan<char> _text;
    private readonly Variables _variables;
    private int _at;

    private Formula(ReadOnlySpan<char> text, Variables variables)
    {
        _text = text;
        _variables = variables;
    }

    /// <summary>Replaces every `{formula}` in the text.</summary>
    public static string Fill(string text, Variables variables)
    {
        if (!text.Contains('{'))
            return text;
        var filled = new StringBuilder();
        var rest = text.AsSpan();
        for (int open; (open = rest.IndexOf('{')) >= 0; )
        {
            var close = rest.IndexOf('}');
            if (close < open)
                throw new FormatException($"'{text}' has a brace without its partner");
            filled.Append(rest[..open]).Append(Value(rest[(open + 1)..close], variables));
            rest = rest[(close + 1)..];
        }
        return filled.Append(rest).ToString();
    }

    /// <summary>The value of a formula that stands without braces.</summary>
    public static string Value(ReadOnlySpan<char> formula, Variables variables)
    {
        var reader = new Formula(formula, variables);
        var value = reader.Choice();
        reader.Blank();
        return reader._at == formula.Length ? value : throw new FormatException($"'{formula}' is not a formula");
    }

    public static bool IsTrue(string value) => value is not ("" or "0" or "false");

    private string Choice()
    {
        var value = Either();
        if (!Take("?"))
            return value;
        var yes = Choice();
        Need(":");
        var no = Choice();
        return IsTrue(value) ? yes : no;
    }

    private string Either()
    {
        var value = Both();
        while (Take("or"))
            value = Text(IsTrue(value) | IsTrue(Both()));
        return value;
    }

    private string Both()
    {
        var value = Comparison();
        while (Take("and"))
            value = Text(IsTrue(value) & IsTrue(Comparison()));
        return value;
    }

    private string Comparison()
    {
        var left = Sum();
        if (Take("=="))
            return Text(left == Sum());
        if (Take("!="))
            return Text(left != Sum());
        if (Take(">="))
            return Text(Number(left) >= Number(Sum()));
        if (Take("<="))
            return Text(Number(left) <= Number(Sum()));
        if (Take(">"))
            return Text(Number(left) > Number(Sum()));
        if (Take("<"))
            return Text(Number(left) < Number(Sum()));
        return left;
    }

    private string Sum()
    {
        var value = Product();
        while (true)
        {
            if (Take("+"))
                value = Text(Number(value) + Number(Product()));
            else if (Take("-"))
                value = Text(Number(value) - Number(Product()));
            else
                return value;
        }
    }

    private string Product()
    {
        var value = Single();
        while (true)
        {
            if (Take("*"))
                value = Text(Number(value) * Number(Single()));
            else if (Take("/"))
                value = Text(Number(value) / Number(Single()));
            else if (Take("%"))
                value = Text(Number(value) % Number(Single()));
            else
                return value;
        }
    }

    private string Single()
    {
        if (Take("-"))
            return Text(-Number(Single()));
        if (Take("("))
        {
            var value = Choice();
            Need(")");
            return value;
        }
        Blank();
        var start = _at;
        if (_at < _text.Length && _text[_at] == '\'')
        {
            var length = _text[(_at + 1)..].IndexOf('\'');
            if (length < 0)
                throw new FormatException($"a text in '{_text}' does not end");
            _at += length + 2;
            return _text.Slice(start + 1, length).ToString();
        }
        while (_at < _text.Length && (char.IsLetterOrDigit(_text[_at]) || _text[_at] is '_' or '.' or '#'))
            _at++;
        var word = _text[start.._at];
        if (word.IsEmpty)
            throw new FormatException($"'{_text}' is not a formula");
        if (word[0] == '#' || char.IsDigit(word[0]) || word[0] == '.')
            return word.ToString();
        var name = word.ToString();
        if (Take("("))
            return Call(name, Arguments());
        return _variables.Find(name) ?? throw new FormatException($"nothing sets '{name}'");
    }

    private List<string> Arguments()
    {
        var arguments = new List<string>();
        if (Take(")"))
            return arguments;
        do arguments.Add(Choice());
        while (Take(","));
        Need(")");
        return arguments;
    }

    private readonly string Call(string name, List<string> given)
    {
        double At(int i) => i < given.Count ? Number(given[i]) : throw new FormatException($"'{name}' needs more values");
        string Word(int i) => i < given.Count ? given[i] : throw new FormatException($"'{name}' needs more values");
        return name switch
        {
            "top" => Shade(Word(0), TopLight),
            "left" => Shade(Word(0), LeftLight),
            "right" => Shade(Word(0), RightLight),
            "shade" => Shade(Word(0), At(1)),
            "mix" => Mix(Word(0), Word(1), At(2) / 100),
            "iso" => Iso(At(0), At(1), given.Count > 2 ? At(2) : 0),
            "pick" => At(0) >= 1 && At(0) < given.Count
                ? given[(int)At(0)]
                : throw new FormatException($"'pick' has no value number {given[0]}"),
            "min" => Text(given.Select(Number).Min()),
            "max" => Text(given.Select(Number).Max()),
            "round" => Text(Math.Round(At(0))),
            "floor" => Text(Math.Floor(At(0))),
            "abs" => Text(Math.Abs(At(0))),
            "sin" => Text(Math.Sin(At(0) * Math.PI / 180)),
            "cos" => Text(Math.Cos(At(0) * Math.PI / 180)),
            _ => throw new FormatException($"there is no function '{name}'"),
        };
    }

    // A place on the ground grid as a point of the drawing: x runs to the lower right, y to the lower left, z up, all in
    // cells. The variable `cell` is a cell's width.
    private readonly string Iso(double x, double y, double z)
    {
        var half = Number(_variables.Find("cell") ?? throw new FormatException("'iso' needs the variable 'cell'")) / 2;
        return $"{Text((x - y) * half)},{Text((x + y) * half / 2 - z * half)}";
    }

    private static string Shade(string colour, double percent) => Colour(Channels(colour).Select(part => part * percent / 100));

    private static string Mix(string from, string to, double share) =>
        Colour(Channels(from).Zip(Channels(to), (a, b) => a + (b - a) * share));

    private static string Colour(IEnumerable<double> channels) =>
        "#" + string.Concat(channels.Select(part => ((int)Math.Round(Math.Clamp(part, 0, 255))).ToString("x2")));

    private static double[] Channels(string colour)
    {
        if (colour.Length == 4)
            colour = $"#{colour[1]}{colour[1]}{colour[2]}{colour[2]}{colour[3]}{colour[3]}";
        if (colour.Length != 7 || colour[0] != '#' || !int.TryParse(colour.AsSpan(1), NumberStyles.HexNumber, null, out var value))
            throw new FormatException($"'{colour}' is not a colour such as #c86a4a");
        return [value >> 16, value >> 8 & 255, value & 255];
    }

    private static double Number(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{text}' is not a number");

    private static string Text(double number) => Math.Round(number, 3).ToString(CultureInfo.InvariantCulture);

    private static string Text(bool value) => value ? "1" : "0";

    private void Blank()
    {
        while (_at < _text.Length && char.IsWhiteSpace(_text[_at]))
            _at++;
    }

    private bool Take(string sign)
    {
        Blank();
        if (!_text[_at..].StartsWith(sign))
            return false;
        // A word such as "or" must not be the beginning of a name.
        var end = _at + sign.Length;
        if (char.IsLetter(sign[0]) && end < _text.Length && char.IsLetterOrDigit(_text[end]))
            return false;
        _at = end;
        return true;
    }

    private void Need(string sign)
    {
        if (!Take(sign))
            throw new FormatException($"'{_text}' lacks a '{sign}'");
    }
}
