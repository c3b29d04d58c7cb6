using System.Globalization;

namespace DataCenter;

/// <summary>What a formula works with: a number or a text.</summary>
internal readonly record struct Value(double Number, string? Text = null)
{
    public bool IsTrue => Text is null ? Number != 0 : Text.Length > 0;

    public static Value Of(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? new Value(number) : new Value(0, text);

    // Six digits are more than any column needs, and hide what binary fractions add.
    public override string ToString() => Text ?? Math.Round(Number, 6).ToString("0.######", CultureInfo.InvariantCulture);
}

/// <summary>A chain of named values; inner ones hide outer ones.</summary>
internal sealed class Variables(Variables? outer, string name, Value value)
{
    public bool TryGet(string wanted, out Value found)
    {
        for (var at = this; at is not null; at = at.Outer)
        {
            if (at.Name == wanted)
            {
                found = at.Value;
                return true;
            }
        }

        found = default;
        return false;
    }

    private Variables? Outer => outer;
    private string Name => name;
    private Value Value => value;

    public override string ToString()
    {
        if (outer is null)
        {
            return "";
        }

        return outer.ToString() is { Length: > 0 } before ? $"{before}, {name} = {value}" : $"{name} = {value}";
    }
}

/// <summary>The named formulas that sheets share, one a line: "cost(base, level) = nice(base * 1.5 ^ (level - 1))".</summary>
internal sealed class FormulaBook
{
    public const string FileName = "formulas.txt";

    private const int DeepestCall = 50;

    private readonly Dictionary<string, (string[] Parameters, string Body)> _formulas = [];

    public static FormulaBook Read(string path, List<Finding> findings)
    {
        var book = new FormulaBook();
        var number = 0;
        foreach (var line in File.Exists(path) ? File.ReadLines(path) : [])
        {
            number++;
            var text = line.Split('#')[0].Trim();
            if (text.Length == 0)
            {
                continue;
            }

            var equals = text.IndexOf('=');
            var head = equals < 0 ? "" : text[..equals].Trim();
            var open = head.IndexOf('(');
            if (open < 1 || !head.EndsWith(')'))
            {
                findings.Add(new Finding(path, number, 1, "a formula reads: name(parameters) = expression"));
                continue;
            }

            var parameters = head[(open + 1)..^1].Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            if (!book._formulas.TryAdd(head[..open].Trim(), (parameters, text[(equals + 1)..].Trim())))
            {
                findings.Add(new Finding(path, number, 1, $"'{head[..open].Trim()}' is there twice"));
            }
        }

        return book;
    }

    /// <summary>Puts values in place of every $name and $(expression); $$ is a dollar sign.</summary>
    public string Fill(string text, Variables variables)
    {
        var filled = new System.Text.StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '$' || i + 1 == text.Length || !(text[i + 1] is '$' or '(' or '_' || char.IsAsciiLetter(text[i + 1])))
            {
                filled.Append(text[i]);
            }
            else if (text[i + 1] == '$')
            {
                filled.Append('$');
                i++;
            }
            else
            {
                var formula = new Formula(this, text, i + 1, variables, 0);
                filled.Append(text[i + 1] == '(' ? formula.Factor() : formula.Variable());
                i = formula.Position - 1;
            }
        }

        return filled.ToString();
    }

    public Value Evaluate(string text, Variables variables) => new Formula(this, text, 0, variables, 0).Whole();

    public Value Call(string name, List<Value> arguments, int depth)
    {
        if (depth > DeepestCall)
        {
            throw new FormatException($"'{name}' calls itself without end");
        }

        if (_formulas.TryGetValue(name, out var formula))
        {
            if (formula.Parameters.Length != arguments.Count)
            {
                throw new FormatException($"'{name}' takes {formula.Parameters.Length} values, not {arguments.Count}");
            }

            var variables = new Variables(null, "", default);
            for (var i = 0; i < arguments.Count; i++)
            {
                variables = new Variables(variables, formula.Parameters[i], arguments[i]);
            }

            return new Formula(this, formula.Body, 0, variables, depth + 1).Whole();
        }

        double Argument(int i) => i < arguments.Count ? arguments[i].Number : throw new FormatException($"'{name}' takes more values");
        return name switch
        {
            "round" => new(arguments.Count > 1 ? Math.Round(Argument(0) / Argument(1), MidpointRounding.AwayFromZero) * Argument(1) : Math.Round(Argument(0), MidpointRounding.AwayFromZero)),
            "floor" => new(Math.Floor(Argument(0))),
            "ceil" => new(Math.Ceiling(Argument(0))),
            "min" => new(Math.Min(Argument(0), Argument(1))),
            "max" => new(Math.Max(Argument(0), Argument(1))),
            "nice" => new(Nice(Argument(0))),
            "pick" => Argument(0) is >= 1 and var n && n < arguments.Count ? arguments[(int)n] : throw new FormatException($"'pick' has no value number {Argument(0)}"),
            _ => throw new FormatException($"there is no formula '{name}'"),
        };
    }

    /// <summary>Two leading digits, the rest zeros: a price that reads well.</summary>
    private static double Nice(double number)
    {
        if (Math.Abs(number) < 10)
        {
            return Math.Round(number, MidpointRounding.AwayFromZero);
        }

        var unit = Math.Pow(10, Math.Floor(Math.Log10(Math.Abs(number))) - 1);
        return Math.Round(number / unit, MidpointRounding.AwayFromZero) * unit;
    }
}

/// <summary>One expression while it is worked out: + - * / % ^, comparisons, "and", "or", a ? b : c, 'texts', names and calls.</summary>
internal sealed class Formula(FormulaBook book, string text, int position, Variables variables, int depth)
{
    public int Position => position;

    public Value Whole()
    {
        var value = Choice();
        Blanks();
        return position == text.Length ? value : throw new FormatException($"'{text[position..]}' is left over in '{text}'");
    }

    public Value Variable()
    {
        var name = Name();
        return variables.TryGet(name, out var value) ? value : throw new FormatException($"there is no value '{name}'");
    }

    public Value Factor()
    {
        Blanks();
        if (position == text.Length)
        {
            throw new FormatException($"'{text}' ends too early");
        }

        var sign = text[position];
        if (Take("("))
        {
            var value = Choice();
            return Take(")") ? value : throw new FormatException($"a ')' is missing in '{text}'");
        }

        if (Take("-"))
        {
            return new Value(-Power().Number);
        }

        if (sign == '\'')
        {
            var end = text.IndexOf('\'', position + 1);
            var value = end < 0 ? throw new FormatException($"a ' is missing in '{text}'") : text[(position + 1)..end];
            position = end + 1;
            return new Value(0, value);
        }

        if (char.IsAsciiDigit(sign))
        {
            var start = position;
            while (position < text.Length && (char.IsAsciiDigit(text[position]) || text[position] == '.'))
            {
                position++;
            }

            return new Value(double.Parse(text.AsSpan(start, position - start), CultureInfo.InvariantCulture));
        }

        var before = position;
        var name = Name();
        if (!Take("("))
        {
            position = before;
            return Variable();
        }

        var arguments = new List<Value>();
        while (!Take(")"))
        {
            arguments.Add(Choice());
            if (!Take(",") && !Ahead(")"))
            {
                throw new FormatException($"a ')' is missing in '{text}'");
            }
        }

        return book.Call(name, arguments, depth);
    }

    private Value Choice()
    {
        var value = Either();
        if (!Take("?"))
        {
            return value;
        }

        var whenTrue = Choice();
        if (!Take(":"))
        {
            throw new FormatException($"a ':' is missing in '{text}'");
        }

        var whenFalse = Choice();
        return value.IsTrue ? whenTrue : whenFalse;
    }

    private Value Either()
    {
        var value = Both();
        while (Take("or "))
        {
            var other = Both();
            value = new Value(value.IsTrue || other.IsTrue ? 1 : 0);
        }

        return value;
    }

    private Value Both()
    {
        var value = Comparison();
        while (Take("and "))
        {
            var other = Comparison();
            value = new Value(value.IsTrue && other.IsTrue ? 1 : 0);
        }

        return value;
    }

    private Value Comparison()
    {
        var left = Sum();
        foreach (var sign in (ReadOnlySpan<string>)["<=", ">=", "!=", "==", "<", ">", "="])
        {
            if (Take(sign))
            {
                var right = Sum();
                var order = left.Text is null && right.Text is null
                    ? left.Number.CompareTo(right.Number)
                    : string.CompareOrdinal(left.ToString(), right.ToString());
                return new Value(sign switch
                {
                    "<=" => order <= 0,
                    ">=" => order >= 0,
                    "!=" => order != 0,
                    "<" => order < 0,
                    ">" => order > 0,
                    _ => order == 0,
                } ? 1 : 0);
            }
        }

        return left;
    }

    private Value Sum()
    {
        var value = Product();
        while (true)
        {
            if (Take("+"))
            {
                var other = Product();
                value = value.Text is null && other.Text is null ? new Value(value.Number + other.Number) : new Value(0, $"{value}{other}");
            }
            else if (Take("-"))
            {
                value = new Value(value.Number - Product().Number);
            }
            else
            {
                return value;
            }
        }
    }

    private Value Product()
    {
        var value = Power();
        while (true)
        {
            if (Take("*"))
            {
                value = new Value(value.Number * Power().Number);
            }
            else if (Take("/"))
            {
                value = new Value(value.Number / Power().Number);
            }
            else if (Take("%"))
            {
                value = new Value(value.Number % Power().Number);
            }
            else
            {
                return value;
            }
        }
    }

    private Value Power()
    {
        var value = Factor();
        return Take("^") ? new Value(Math.Pow(value.Number, Power().Number)) : value;
    }

    private string Name()
    {
        Blanks();
        var start = position;
        while (position < text.Length && (char.IsAsciiLetterOrDigit(text[position]) || text[position] == '_'))
        {
            position++;
        }

        return position > start ? text[start..position] : throw new FormatException($"'{text[start..]}' is no value");
    }

    private bool Take(string sign)
    {
        if (!Ahead(sign))
        {
            return false;
        }

        position += sign.Length;
        return true;
    }

    private bool Ahead(string sign)
    {
        Blanks();
        return string.CompareOrdinal(text, position, sign, 0, sign.Length) == 0;
    }

    private void Blanks()
    {
        while (position < text.Length && char.IsWhiteSpace(text[position]))
        {
            position++;
        }
    }
}
