/*
 * Cooks small template files in a temporary folder and checks the findings, the cooked files and
 * the index. Cook runs the whole step anew on whatever Write has left in the folder, so a test
 * changes files between runs to see what stays of the earlier output.
 */
using Cook;
using Cook.Templates;
using Engine;
using Xunit;

namespace Tests.Cook.Templates;

/// <summary>
/// The component that the templates under test are made of; its fields are what their attributes
/// and Value elements fill.
/// </summary>
public sealed class Sign : Component
{
    public Sprite? Picture;
    public Template? Next;

    [RowOf("Text")]
    public string? Says;

    public Map<int, AssetRef<Template>> Others = new();
}

public sealed class TemplateStepTests : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("templates").FullName;

    private void Write(string path, string text)
    {
        var file = Path.Combine(_root, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    private string Cook()
    {
        var cooking = new Cooking(Path.Combine(_root, "content"), Path.Combine(_root, "out"));
        new TemplateStep(null).Run(cooking);
        return string.Join(
            "\n",
            cooking.Findings.Distinct().Order().Select(finding => (finding with { File = Path.GetFileName(finding.File) }).ToString())
        );
    }

    /// <summary>
    /// A file that was not written reads as empty text, which lets a test check for absence and
    /// content alike.
    /// </summary>
    private string Cooked(string path)
    {
        var file = Path.Combine(_root, "out", path);
        return File.Exists(file) ? File.ReadAllText(file) : "";
    }

    [Fact]
    public void Of_a_broken_file_the_last_good_one_stays()
    {
        Write("templates/deep/A.xml", """<Sign Next="B" />""");
        Write("templates/B.xml", """<Sign address="old/B" labels="first" />""");
        Assert.Equal("", Cook());
        var good = Cooked("templates/deep/A.xml");
        Assert.NotEqual("", good);
        // Both faults are told in one run, each at the column where its attribute starts: 7 for
        // Next and 16 for Picture.
        Write("templates/deep/A.xml", """<Sign Next="C" Picture="icons/none" />""");
        Assert.Equal("A.xml:1:7: there is no Template 'C'\nA.xml:1:16: there is no Sprite 'icons/none'", Cook());
        Assert.Equal(good, Cooked("templates/deep/A.xml"));
        // Next="B" found this file by its file name, while the index lists it under the address it
        // gives itself.
        Assert.Contains("templates\told/B\ttemplates/B.xml\tfirst", Cooked("index.txt"));

        File.Delete(Path.Combine(_root, "content/templates/deep/A.xml"));
        Assert.Equal("", Cook());
        Assert.Equal("", Cooked("templates/deep/A.xml"));
    }

    [Fact]
    public void A_fault_in_a_map_holds_back_all_who_start_from_its_file()
    {
        // A has no fault of its own, and none is reported for it, but it starts from B and so must
        // not be written either.
        Write("templates/A.xml", """<Object from="B" />""");
        Write("templates/B.xml", """<Sign><Value of="Others"><Item key="1" is="C" /></Value></Sign>""");
        Assert.Equal("B.xml:1:40: there is no Template 'C'", Cook());
        Assert.Equal("", Cooked("templates/A.xml"));
        Assert.Equal("", Cooked("templates/B.xml"));
    }

    [Fact]
    public void One_address_belongs_to_one_file()
    {
        Write("templates/a/A.xml", "<Sign />");
        Write("templates/b/A.xml", "<Sign />");
        Assert.Equal("A.xml:1:1: 'A' is taken by templates/a/A.xml", Cook());
    }

    public void Dispose() => Directory.Delete(_root, true);
}
