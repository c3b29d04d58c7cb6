using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>What a newcomer is told who asks how the game goes. The questions and their answers stand in the content.</summary>
internal sealed class Advice(Root rows)
{
    // Who asks several things at once hears of the first few.
    private const int MostAnswers = 2;

    private static readonly char[] SentenceEnds = ['.', '!', '\n'];

    // Who says so asks for something or is in trouble.
    private static readonly string[] Signs = Answers.ReadSigns(
        "?| how | what | whats | where | when | which | who | why | should | can | cant | cannot | any | is there | help | need | looking for | keep losing | lost | was attacked | too | takes | burning | on fire | under attack | understand |"
            + "어떻|어떡|뭐|뭘|무엇|무슨|어떤|어느|어디|언제|누가|누구|왜 |나요|까요|인가요|는지|못 |부족|모자라|필요|불타|꽉|너무|안 올라|안 돼|안돼|알려 주|알려주|도와주|도와 주"
    );

    private readonly (string[][] Forms, Phrase Answer)[] _entries =
    [
        .. rows.DataList.Select(static row =>
            (
                row.Asked.Split('|').Select(static form => form.Split(' ').Select(Begin).ToArray()).ToArray(),
                new Phrase(row.English, row.English, row.Korean, IsReply: false)
            )
        ),
    ];

    public IEnumerable<Phrase> All => _entries.Select(static entry => entry.Answer);

    /// <summary>The answers to what the text asks, whatever else it says. None when it asks nothing, or nothing that is known.</summary>
    public Phrase[] For(string text)
    {
        var questions = text.Replace("?", "?\n").Split(SentenceEnds).Where(IsQuestion).ToArray();
        var answers = questions.Select(Find).OfType<Phrase>().Distinct().Take(MostAnswers).ToArray();
        if (answers.Length > 0 || questions.Length == 0)
            return answers;
        // "Our flag is on fire. What can I do?"
        return Find(text) is { } answer ? [answer] : [];
    }

    private static bool IsQuestion(string sentence)
    {
        var words = Answers.WordsOf(sentence);
        return Signs.Any(words.Contains);
    }

    private Phrase? Find(string text)
    {
        var words = Answers.WordsOf(text);
        return Array.Find(_entries, entry => entry.Forms.Any(form => Array.TrueForAll(form, words.Contains))).Answer;
    }

    // A Korean word may be written together with the one before it; a single letter would then occur everywhere.
    private static string Begin(string word) => word.Length > 1 && word[0] >= '가' ? word : Answers.WordsOf(word).TrimEnd();
}
