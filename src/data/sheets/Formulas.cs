/*
 * Lets sheets use named values and shared formulas. FormulaBook reads the shared formulas once as
 * plain text; Fill and Evaluate then start a Formula at depth 0 on a sheet's text, with the
 * Variables that it may use. When that Formula meets a call, it asks the book first, and the book
 * evaluates the body with a new Formula one level deeper. A body is only parsed when it is called,
 * so mistakes in it show up there and not in Read.
 */
namespace DataCenter;

/// <summary>A linked list of named values. The latest value of a name hides the earlier ones.</summary>
internal sealed class Variables(Variables? outer, string name, FormulaValue value)
{
    public bool TryGet(string wanted, out FormulaValue found)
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
    private FormulaValue Value => value;

    public override string ToString()
    {
        // The outermost link serves as the empty start of a list: its name and value are left out
        // of this description, though TryGet does look at it.
        if (outer is null)
            return "";

        return outer.ToString() is { Length: > 0 } before ? $"{before}, {name} = {value}" : $"{name} = {value}";
    }
}

/// <summary>
/// The formulas that all sheets share. Their file has one a line, such as "cost(base, level) = nice(base * 1.5 ^ (level - 1))".
/// </summary>
internal sealed class FormulaBook
{
    public const string FileName = "formulas.txt";

    /// <summary>
    /// Choice computes both of its branches, so a condition cannot stop a formula that calls
    /// itself; this limit does. Calls between different formulas count too.
    /// </summary>
    private const int DeepestCall = 50;

    private readonly Dictionary<string, (string[] Parameters, string Body)> _formulas = [];

    public static FormulaBook Read(string path, List<Finding> findings)
    {
        var book = new FormulaBook();
        var number = 0;
        // A missing file gives an empty book and no finding.
        foreach (var line in File.Exists(path) ? File.ReadLines(path) : [])
        {
            number++;
            // Everything from the first # on is a remark, even inside quotes.
            var text = line.Split('#')[0].Trim();
            if (text.Length == 0)
                continue;

            var equals = text.IndexOf('=');
            var head = equals < 0 ? "" : text[..equals].Trim();
            var open = head.IndexOf('(');
            // Below 1 means that there is no bracket (-1) or no name before it (0).
            if (open < 1 || !head.EndsWith(')'))
            {
                findings.Add(new Finding(path, number, 1, "a formula reads: name(parameters) = expression"));
                continue;
            }

            var parameters = head[(open + 1)..^1].Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            // The first formula with a name stays in force; a later one is only reported.
            if (!book._formulas.TryAdd(head[..open].Trim(), (parameters, text[(equals + 1)..].Trim())))
                findings.Add(new Finding(path, number, 1, $"'{head[..open].Trim()}' is there twice"));
        }

        return book;
    }

    /// <summary>Replaces each $name and $(expression) in the text by its value, and $$ by a dollar sign.</summary>
    public string Fill(string text, Variables variables)
    {
        var filled = new System.Text.StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            // A dollar sign at the end or before anything else, as in "$5", stays as it is.
            if (text[i] != '$' || i + 1 == text.Length || !(text[i + 1] is '$' or '(' or '_' || char.IsAsciiLetter(text[i + 1])))
                filled.Append(text[i]);
            else if (text[i + 1] == '$')
            {
                filled.Append('$');
                i++;
            }
            else
            {
                var formula = new Formula(this, text, i + 1, variables, 0);
                filled.Append(text[i + 1] == '(' ? formula.Factor() : formula.Variable());
                // Both calls stop directly behind the name or the closing bracket, so blanks after
                // it are kept. The loop's own step makes up for the -1.
                i = formula.Position - 1;
            }
        }

        return filled.ToString();
    }

    public FormulaValue Evaluate(string text, Variables variables) => new Formula(this, text, 0, variables, 0).Whole();

    /// <summary>Returns the result of the formula with this name; null when there is none.</summary>
    public FormulaValue? Call(string name, List<FormulaValue> arguments, int depth)
    {
        if (!_formulas.TryGetValue(name, out var formula))
            return null;

        if (depth > DeepestCall)
            throw new FormatException($"'{name}' calls itself without end");

        if (formula.Parameters.Length != arguments.Count)
            throw new FormatException($"'{name}' takes {formula.Parameters.Length} values, not {arguments.Count}");

        // Starts a fresh list, so a body sees only its own parameters and not the variables of its
        // caller.
        var variables = new Variables(null, "", default);
        for (var i = 0; i < arguments.Count; i++)
            variables = new Variables(variables, formula.Parameters[i], arguments[i]);

        return new Formula(this, formula.Body, 0, variables, depth + 1).Whole();
    }
}

/// <summary>A formula in a sheet, which can call those that all sheets share.</summary>
internal sealed class Formula(FormulaBook book, string text, int position, Variables variables, int depth) : FormulaReader(text, position)
{
    protected override FormulaValue Find(string name) =>
        variables.TryGet(name, out var value) ? value : throw new FormatException($"there is no value '{name}'");

    /// <summary>
    /// Shared formulas go first and can thus replace a built-in function of the same name. The
    /// number of arguments selects the "round" with a step: round(18, 5) rounds 3.6 to 4 and
    /// returns 20, while round(18) goes to the base class.
    /// </summary>
    protected override FormulaValue Call(string name, List<FormulaValue> arguments) =>
        (name, arguments) switch
        {
            _ when book.Call(name, arguments, depth) is { } value => value,
            ("round", [var number, var step]) => new(Math.Round(number.Number / step.Number, MidpointRounding.AwayFromZero) * step.Number),
            ("ceil", [var number]) => new(Math.Ceiling(number.Number)),
            ("nice", [var number]) => new(Nice(number.Number)),
            _ => base.Call(name, arguments),
        };

    // Rounds to two leading digits, so that prices are easy to read.
    private static double Nice(double number)
    {
        // Small numbers become whole ones. This also keeps 0 away from the logarithm below, which
        // would be minus infinity.
        if (Math.Abs(number) < 10)
            return Math.Round(number, MidpointRounding.AwayFromZero);

        // The unit is the place of the second digit. For 1234 the logarithm's floor is 3, the unit
        // is 100, and 12.34 becomes 12, which gives 1200.
        var unit = Math.Pow(10, Math.Floor(Math.Log10(Math.Abs(number))) - 1);
        return Math.Round(number / unit, MidpointRounding.AwayFromZero) * unit;
    }
}
