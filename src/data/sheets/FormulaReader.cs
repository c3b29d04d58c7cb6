/*
 * Computes an expression while it reads it, in one pass and without a syntax tree. The private
 * methods call each other from the loosest to the tightest operator: Choice, Either, Both,
 * Comparison, Sum, Product, Power, Factor; brackets and arguments lead from Factor back to Choice.
 * They share one position, and each leaves it behind what it has read, so it only moves forward
 * and a reader serves for one evaluation. A derived class supplies the values of names through
 * Find and can add functions through Call. Malformed input ends in a FormatException.
 */
using System.Globalization;

namespace DataCenter;

/// <summary>A value in a formula: a number or a text.</summary>
public readonly struct FormulaValue(double number, string? text = null)
{
    public string? Text => text;
    public double Number => text is null ? number : throw new FormatException($"'{text}' is not a number");
    /// <summary>
    /// A quoted '0' is a text and therefore true, while the number 0 is false.
    /// </summary>
    public bool IsTrue => text is null ? number != 0 : text is not ("" or "false");

    /// <summary>
    /// The invariant culture keeps the result the same on each machine. Signs, exponents and outer
    /// blanks are accepted, so "1e3" becomes the number 1000; what does not parse, even an empty
    /// string, stays a text.
    /// </summary>
    public static FormulaValue Of(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? new(number) : new(0, text);

    // Rounds to six decimal places. That is enough for any column, and hides the errors of binary fractions.
    public override string ToString() => text ?? Math.Round(number, 6).ToString("0.######", CultureInfo.InvariantCulture);
}

/// <summary>
/// Evaluates an expression from a sheet or a drawing: + - * / % ^, comparisons, "and", "or", a ? b : c, 'texts', #colours, names and calls.
/// </summary>
public abstract class FormulaReader(string text, int position = 0)
{
    public int Position => position;

    protected abstract FormulaValue Find(string name);

    /// <summary>Returns the result of a calculation. Derived classes can round it.</summary>
    protected virtual FormulaValue Value(double number) => new(number);

    /// <summary>
    /// Derived classes try their own functions first and leave the rest to this method. The first
    /// argument of "pick" is the number of the wanted value, counted from 1: pick(2, 'a', 'b')
    /// returns arguments[2], which is 'b'. A fraction in that number is cut off.
    /// </summary>
    protected virtual FormulaValue Call(string name, List<FormulaValue> arguments)
    {
        // Turns a missing argument into a FormatException that names the function, instead of an
        // index error.
        double Argument(int i) => i < arguments.Count ? arguments[i].Number : throw new FormatException($"'{name}' takes more values");
        return name switch
        {
            "round" => Value(Math.Round(Argument(0), MidpointRounding.AwayFromZero)),
            "floor" => Value(Math.Floor(Argument(0))),
            "min" => Value(arguments.Aggregate(Argument(0), (found, next) => Math.Min(found, next.Number))),
            "max" => Value(arguments.Aggregate(Argument(0), (found, next) => Math.Max(found, next.Number))),
            "pick" => Argument(0) is >= 1 and var n && n < arguments.Count
                ? arguments[(int)n]
                : throw new FormatException($"'pick' has no value number {Argument(0)}"),
            _ => throw new FormatException($"there is no formula '{name}'"),
        };
    }

    /// <summary>
    /// Demands that the expression fills the text to its end. Variable and Factor stop after one
    /// value, which lets a caller read an expression in the middle of other text.
    /// </summary>
    public FormulaValue Whole()
    {
        var value = Choice();
        Blanks();
        return position == text.Length ? value : throw new FormatException($"'{text[position..]}' is left over in '{text}'");
    }

    public FormulaValue Variable() => Find(Name());

    public FormulaValue Factor()
    {
        Blanks();
        if (position == text.Length)
            throw new FormatException($"'{text}' ends too early");

        var sign = text[position];
        if (Take("("))
        {
            var value = Choice();
            return Take(")") ? value : throw new FormatException($"a ')' is missing in '{text}'");
        }

        // The minus applies to a whole power, so -2 ^ 2 is -4. As the exponent is read by way of
        // Factor too, 2 ^ -1 works and gives 0.5.
        if (Take("-"))
            return new FormulaValue(-Power().Number);

        if (sign == '\'')
        {
            // A text ends at the next quote, as there is no escape for one. Digits in quotes stay
            // a text: '5' + 1 gives "51".
            var end = text.IndexOf('\'', position + 1);
            var value = end < 0 ? throw new FormatException($"a ' is missing in '{text}'") : text[(position + 1)..end];
            position = end + 1;
            return new FormulaValue(0, value);
        }

        if (sign == '#')
        {
            position++;
            return new FormulaValue(0, $"#{Name()}");
        }

        if (char.IsAsciiDigit(sign) || sign == '.')
        {
            // Takes neither a sign nor an exponent. A second point, as in 1.2.3, is read as well
            // and makes Parse throw a FormatException.
            var start = position;
            while (position < text.Length && (char.IsAsciiDigit(text[position]) || text[position] == '.'))
                position++;

            return new FormulaValue(double.Parse(text.AsSpan(start, position - start), CultureInfo.InvariantCulture));
        }

        var name = Name();
        if (!Take("("))
            return Find(name);

        var arguments = new List<FormulaValue>();
        while (!Take(")"))
        {
            arguments.Add(Choice());
            // The closing bracket is only looked at here, because the loop's condition has to take
            // it. A comma directly before the bracket is accepted.
            if (!Take(",") && !Ahead(")"))
                throw new FormatException($"a ')' is missing in '{text}'");
        }

        return Call(name, arguments);
    }

    private FormulaValue Choice()
    {
        var value = Either();
        if (!Take("?"))
            return value;

        // Both branches are computed, since reading is the only way to move past them. An error in
        // the branch that is not chosen therefore still throws.
        var whenTrue = Choice();
        if (!Take(":"))
            throw new FormatException($"a ':' is missing in '{text}'");

        var whenFalse = Choice();
        return value.IsTrue ? whenTrue : whenFalse;
    }

    private FormulaValue Either()
    {
        var value = Both();
        // The blank belongs to the sign, so that a name such as "order" is not cut in two. The
        // right side is computed even when the left is already true.
        while (Take("or "))
        {
            var other = Both();
            value = new FormulaValue(value.IsTrue || other.IsTrue ? 1 : 0);
        }

        return value;
    }

    private FormulaValue Both()
    {
        var value = Comparison();
        while (Take("and "))
        {
            var other = Comparison();
            value = new FormulaValue(value.IsTrue && other.IsTrue ? 1 : 0);
        }

        return value;
    }

    private FormulaValue Comparison()
    {
        var left = Sum();
        // Signs of two characters come first; otherwise "<" would match the start of "<=" and
        // leave "=" behind. Only one comparison is read, so a < b < c needs brackets.
        foreach (var sign in (ReadOnlySpan<string>)["<=", ">=", "!=", "==", "<", ">", "="])
        {
            if (Take(sign))
            {
                var right = Sum();
                // If either side is a text, both are compared as texts, character by character:
                // '10' < 9 is true because "1" comes before "9".
                var order =
                    left.Text is null && right.Text is null
                        ? left.Number.CompareTo(right.Number)
                        : string.CompareOrdinal(left.ToString(), right.ToString());
                return new FormulaValue(
                    sign switch
                    {
                        "<=" => order <= 0,
                        ">=" => order >= 0,
                        "!=" => order != 0,
                        "<" => order < 0,
                        ">" => order > 0,
                        _ => order == 0,
                    }
                        ? 1
                        : 0
                );
            }
        }

        return left;
    }

    private FormulaValue Sum()
    {
        var value = Product();
        while (true)
        {
            if (Take("+"))
            {
                var other = Product();
                // One text is enough to make this a joining of texts. It goes from left to right:
                // 1 + 2 + 'a' is "3a", but 'a' + 1 + 2 is "a12".
                value =
                    value.Text is null && other.Text is null ? Value(value.Number + other.Number) : new FormulaValue(0, $"{value}{other}");
            }
            else if (Take("-"))
                value = Value(value.Number - Product().Number);
            else
                return value;
        }
    }

    private FormulaValue Product()
    {
        var value = Power();
        while (true)
        {
            if (Take("*"))
                value = Value(value.Number * Power().Number);
            else if (Take("/"))
                value = Value(value.Number / Power().Number);
            else if (Take("%"))
                value = Value(value.Number % Power().Number);
            else
                return value;
        }
    }

    private FormulaValue Power()
    {
        var value = Factor();
        // Calling itself for the exponent groups from the right: 2 ^ 3 ^ 2 is 2 ^ 9, or 512.
        return Take("^") ? Value(Math.Pow(value.Number, Power().Number)) : value;
    }

    private string Name()
    {
        Blanks();
        var start = position;
        while (position < text.Length && (char.IsAsciiLetterOrDigit(text[position]) || text[position] == '_'))
            position++;

        return position > start ? text[start..position] : throw new FormatException($"'{text[start..]}' is no value");
    }

    private bool Take(string sign)
    {
        if (!Ahead(sign))
            return false;

        position += sign.Length;
        return true;
    }

    private bool Ahead(string sign)
    {
        Blanks();
        // Needs no check of the length: with too few characters left, the comparison just finds a
        // difference.
        return string.CompareOrdinal(text, position, sign, 0, sign.Length) == 0;
    }

    private void Blanks()
    {
        while (position < text.Length && char.IsWhiteSpace(text[position]))
            position++;
    }
}
