namespace Realm;

/// <summary>
/// A line that computer-played neighbours say, as it is said and in the game's two languages. A reply is said by another neighbour, right
/// after the line before it.
/// </summary>
internal sealed record Phrase(string Said, string English, string Korean, bool IsReply)
{
    private const string ReplyMark = "> ";

    /// <summary>Returns the phrase in Korean if the text has Korean letters, and in English otherwise.</summary>
    public string AnswerTo(string text) =>
        text.Any(static letter => letter is (>= '가' and <= '힣') or (>= 'ㄱ' and <= 'ㅣ')) ? Korean : English;

    /// <summary>Reads a phrase from each line: its English, its Korean and, if it is said in another language, those words.</summary>
    public static Phrase[] ReadAll(string lines) => [.. lines.Split('\n').Select(Read)];

    private static Phrase Read(string line)
    {
        var isReply = line.StartsWith(ReplyMark, StringComparison.Ordinal);
        var forms = (isReply ? line[ReplyMark.Length..] : line).Split('|');
        return new(forms.ElementAtOrDefault(2) ?? forms[0], forms[0], forms[1], isReply);
    }
}
