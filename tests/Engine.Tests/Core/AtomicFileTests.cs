namespace Tolerance.Engine.Tests;

public class AtomicFileTests
{
    [Fact]
    public void A_second_writer_never_puts_an_unfinished_file_in_place()
    {
        string path = Path.Combine(Directory.CreateTempSubdirectory("tolerance-").FullName, "file");
        AtomicFile.Write(path, stream =>
        {
            stream.Write("whole "u8);
            Assert.Throws<IOException>(() => AtomicFile.Write(path, static other => other.Write("other"u8)));
            Assert.False(File.Exists(path));
            stream.Write("file"u8);
        });
        Assert.Equal("whole file", File.ReadAllText(path));
    }
}
