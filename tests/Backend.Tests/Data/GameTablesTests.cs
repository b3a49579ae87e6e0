/*
 * Tests the loading of the JSON tables. The shipped set must load without complaint, and a set
 * with one altered entry must be refused with a message that names the file and the entry. The
 * alteration is made in the stream handed to GameTables.Load, so no file is changed.
 */
using System.Text;

namespace Tolerance.Backend.Tests.Data;

public class GameTablesTests
{
    [Fact]
    public void The_shipped_tables_agree_with_each_other()
    {
        GameTables tables = GameTables.Shipped; // loading reports every problem

        PartEntry shared = tables.PartKits[GunID.M4].Categories.SelectMany(c => c.GunParts).First(p => p.Shared != null);
        Assert.NotEmpty(shared.Name);
    }

    /// <summary>
    /// The first row fails in deserialization and is named by JSON path; the others are well-formed
    /// and fail only when entries are compared.
    /// </summary>
    [Theory]
    [InlineData("guns.json", "\"displayName\": \"MPX\"", "\"displayname2\": \"MPX\"", "guns.json $.guns[0]")]
    [InlineData("guns.json", "\"levelTable\": \"RARE\"", "\"levelTable\": \"RAER\"", "guns.json MPX: no level table RAER")]
    [InlineData("crates.json", "\"MPX\": 30", "\"MPX\": 31", "crates.json ENFORCER: MPX")]
    [InlineData("medal-shop.json", "\"itemPrice\": \"600\"", "\"itemPrice\": \"60\"", "camos.json COPPER: the medal shop disagrees")]
    [InlineData("shop-exchanges.json", "\"itemPrice\": \"100\"", "\"itemPrice\": \"40\"", "cashItems price: 40 appears twice")]
    [InlineData("shop-exchanges.json", "14000", "15000", "the banner bestValue belongs to a pack of 14000")]
    [InlineData("parts/M1911.json", "\"unlocksAtLevel\": 9", "\"unlocksAtLevel\": 99", "parts/M1911.json SLIDE TARGET: unlocks at level 99 of 10")]
    public void A_wrong_entry_is_named_with_its_file(string file, string right, string wrong, string expected)
    {
        var error = Assert.Throws<InvalidDataException>(() => GameTables.Load(name =>
        {
            if (name != file) return GameTables.ReadShipped(name);
            using var reader = new StreamReader(GameTables.ReadShipped(name));
            string text = reader.ReadToEnd();
            // If a table is edited and the text disappears, Replace would change nothing; this
            // check points to the outdated row instead.
            Assert.Contains(right, text);
            return new MemoryStream(Encoding.UTF8.GetBytes(text.Replace(right, wrong)));
        }));
        Assert.Contains(expected, error.Message);
    }
}
