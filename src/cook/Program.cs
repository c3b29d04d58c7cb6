using Cook;
using Cook.Code;
using Cook.Sheets;
using Cook.Sounds;
using Cook.Sprites;
using Cook.Templates;

// Cook picture FILE.svg OUT.png shows a sprite without the game, Cook sound FILE.xml OUT.wav makes a sound.
if (args is ["picture", ..])
{
    return SpritePicture.Run(args[1..]);
}

if (args is ["sound", ..])
{
    return SoundFile.Run(args[1..]);
}

// Cook CONTENT OUTPUT: turns everything below the content folder into what the game loads. With --watch it goes on
// doing so while the game runs.
if (args is not [var content, var output, .. var options] || options is not ([] or ["--watch"]))
{
    Console.Error.WriteLine("usage: Cook CONTENT OUTPUT [--watch]");
    return 2;
}

// Both are built into folders beside each other.
var game = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../Client/release/Verdanth.dll"));

// In this order; a later step may rely on what an earlier one has written. Sprites and sounds take the longest, and need nothing of each other.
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

var told = "";

bool Run()
{
    var cooking = new Cooking(content, output);
    foreach (var together in steps)
    {
        Parallel.ForEach(together, step => step.Run(cooking));
    }

    // A watching run says what is wrong once, not after every change elsewhere.
    var findings = string.Join('\n', cooking.Findings.Distinct().Order());
    if (findings != told && findings.Length > 0)
    {
        Console.Error.WriteLine(findings);
    }

    told = findings;
    return cooking.Findings.Count == 0;
}

if (options.Length > 0)
{
    new Watch(content, output, Run).Run();
}

return Run() ? 0 : 1;
