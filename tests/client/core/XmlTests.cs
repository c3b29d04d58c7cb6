/*
 * Checks that objects written as XML by XmlExporter can be read back by XmlImporter, and fixes the
 * layout of the text. The nested classes serve as samples of lists, enums, nested objects and
 * null. Their names are part of the expected text, because elements are named after types.
 */
using System.Xml.Linq;
using Xunit;

namespace Verdanth.Tests;

public class XmlTests : ClientTest
{
    /// <summary>
    /// The sample uses Green, since a lost value would be read back as Red, the default.
    /// </summary>
    public enum Colour
    {
        Red,
        Green,
    }

    public class Shelf
    {
        public string? label;
        public Colour colour;
        public TimeSpan age;
        public List<int> numbers = [];
        public List<Book> books = [];
        public Book? best;
    }

    public class Book
    {
        public string title = "";
        public float price;
    }

    public class XmlExportExample
    {
        public List<XmlExportExampleData> data = [];
    }

    public class XmlExportExampleData
    {
        public int val1;
        public int val2;
        public string stringVal1 = "";
        public XmlExportNestExampleData nestVal1 = new();
    }

    public class XmlExportNestExampleData
    {
        public float nestedData;
    }

    [Fact]
    public void Objects_survive_the_way_through_a_file()
    {
        // Picks values that are easily lost: a label that needs escaping, an age of more than a
        // day, a best book that is null, and a price left at 0.
        var shelf = new Shelf
        {
            label = "a<b",
            colour = Colour.Green,
            age = TimeSpan.FromHours(30),
            numbers = [4, 5],
            books = [new() { title = "one", price = 1.5f }, new() { title = "two" }],
        };
        var path = Path.GetTempFileName();
        XmlExporter.ExportObjectToXml(shelf, path);
        var read = XmlImporter.ImportObjectFromXml<Shelf>(path)!;
        // Deleted before the checks, so that a failed one leaves no file behind.
        File.Delete(path);
        Assert.Equal((shelf.label, shelf.colour, shelf.age, null), (read.label, read.colour, read.age, read.best));
        Assert.Equal(shelf.numbers, read.numbers);
        Assert.Equal([("one", 1.5f), ("two", 0)], read.books.Select(book => (book.title, book.price)));
    }

    /// <summary>
    /// Simple fields become attributes. The items of a list stand directly below the owner, without
    /// an element for the field data, and a nested object bears the name of its type, not of the
    /// field nestVal1. Renaming a sample class or field therefore changes the text.
    /// </summary>
    [Fact]
    public void The_layout_names_elements_after_types()
    {
        var example = new XmlExportExample
        {
            data =
            [
                new()
                {
                    val1 = 1,
                    val2 = 2,
                    stringVal1 = "abc",
                    nestVal1 = new() { nestedData = 0.5f },
                },
            ],
        };
        Assert.Equal(
            """
            <?xml version="1.0" encoding="utf-8" standalone="yes"?>
            <XmlExportExample>
            	<XmlExportExampleData val1="1" val2="2" stringVal1="abc">
            		<XmlExportNestExampleData nestedData="0.5" />
            	</XmlExportExampleData>
            </XmlExportExample>
            """,
            XmlExporter.ToString(example, typeof(XmlExportExample))
        );
    }

    /// <summary>
    /// Neither the attribute pages nor the element Page has a field in Book. Both are passed over
    /// without an exception, and title is still filled.
    /// </summary>
    [Fact]
    public void What_fits_no_field_is_ignored()
    {
        var element = XElement.Parse("""<Book title="x" pages="9"><Page /></Book>""");
        Assert.Equal("x", ((Book)XmlImporter.ImportObjectFromXml(typeof(Book), element)).title);
    }
}
