namespace Realm;

/// <summary>A line as a neighbour says it, and in the game's two languages. Somebody else says a reply, right after the line before it.</summary>
internal sealed record Phrase(string Said, string English, string Korean, bool IsReply)
{
    private const string ReplyMark = "> ";

    /// <summary>In Korean for who has written so.</summary>
    public string AnswerTo(string text) =>
        text.Any(static letter => letter is (>= '가' and <= '힣') or (>= 'ㄱ' and <= 'ㅣ')) ? Korean : English;

    /// <summary>A phrase a line: its English, its Korean, and the words themselves where they are in another language.</summary>
    public static Phrase[] ReadAll(string lines) => [.. lines.Split('\n').Select(Read)];

    private static Phrase Read(string line)
    {
        var isReply = line.StartsWith(ReplyMark, StringComparison.Ordinal);
        var forms = (isReply ? line[ReplyMark.Length..] : line).Split('|');
        return new(forms.ElementAtOrDefault(2) ?? forms[0], forms[0], forms[1], isReply);
    }
}
