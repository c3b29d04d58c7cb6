using Cook;
using Cook.Code;
using Cook.Sheets;
using Cook.Sounds;
using Cook.Sprites;
using Cook.Templates;

// `Cook picture FILE.svg OUT.png` draws a sprite without the game, `Cook sound FILE.xml OUT.wav` makes a sound without it.
if (args is ["picture", ..])
    return SpritePicture.Run(args[1..]);

if (args is ["sound", ..])
    return SoundFile.Run(args[1..]);

// `Cook CONTENT OUTPUT` turns everything below the content folder into what the game loads. With `--watch` it keeps running, and cooks
// again after each change.
if (args is not [var content, var output, .. var options] || options is not ([] or ["--watch"]))
{
    Console.Error.WriteLine("usage: Cook CONTENT OUTPUT [--watch]");
    return 2;
}

// The game and this tool are built into folders beside each other.
var game = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../Client/release/Verdanth.dll"));

// These groups run one after another, since a step may need what an earlier group has written. Steps in one group run at the same time:
// sprites and sounds take the longest, and do not need each other.
ICookStep[][] steps =
[
    [new SheetStep()],
    [new SpriteStep(), new SoundStep()],
    [new CopyStep("shaders")],
    [new TemplateStep(game)],
    [new AddressStep()],
    [new CodeIdStep(game)],
    [new ScriptNameStep(game)],
];

var printedFindings = "";

bool Run()
{
    var cooking = new Cooking(content, output);
    try
    {
        foreach (var together in steps)
            Parallel.ForEach(together, step => step.Run(cooking));
    }
    catch
    {
        // What has been found is often the cause of the failure.
        Print(cooking.Findings);
        throw;
    }

    Print(cooking.Findings);
    return cooking.Findings.Count == 0;
}

// With `--watch`, the findings are printed only when they differ from those of the run before.
void Print(IEnumerable<DataCenter.Finding> found)
{
    var findings = string.Join('\n', found.Distinct().Order());
    if (findings != printedFindings && findings.Length > 0)
        Console.Error.WriteLine(findings);

    printedFindings = findings;
}

if (options.Length > 0)
    new Watch(content, output, Run).Run();

return Run() ? 0 : 1;
