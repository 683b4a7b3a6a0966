/*
 * Covers file and resource helpers along with packing, shallow copying and sequence comparison.
 * xUnit creates an instance for each test, so each gets its own temporary folder, which Dispose
 * deletes with everything in it. The resource test also points the static DataFolders.Content at
 * that folder and has to restore it, since the setting outlives the test.
 */
using System.IO;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public sealed class FileToolsTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("files").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("a/b//", "a/b/")]
    [InlineData("a", "a/")]
    public void A_path_ends_with_one_separator(string path, string expected)
    {
        Assert.Equal(expected, FileTools.NormalizePath(path));
        Assert.Equal(expected, FileTools.NormalizePathEnd(path));
    }

    [Fact]
    public void A_folder_is_emptied_of_what_is_asked_for()
    {
        var folder = Path.Combine(_folder, "saves");
        // Neither "saves" nor "old" exists yet, so ForcePath has to create the parents as well.
        FileTools.ForcePath(folder + "/old/older");
        File.WriteAllText(folder + "/a.json", "");
        File.WriteAllText(folder + "/old/b.json", "");

        // DeleteFiles alone stays in the top folder, so old/b.json survives. All also clears the
        // subfolders but leaves the folder itself, and a missing folder is no error.
        FileTools.DeleteFrom(folder, DeleteFromFlags.DeleteFiles);
        Assert.False(File.Exists(folder + "/a.json"));
        Assert.True(File.Exists(folder + "/old/b.json"));

        FileTools.DeleteFrom(folder, DeleteFromFlags.All);
        Assert.Empty(Directory.GetFileSystemEntries(folder));
        FileTools.DeleteFrom(folder + "/missing", DeleteFromFlags.All);
    }

    /// <summary>
    /// The last two look harmless as text but resolve to a place above the start and to the root,
    /// so the check has to judge the resolved path.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(" ")]
    [InlineData("/")]
    [InlineData("//")]
    [InlineData("saves/../..")]
    [InlineData("/tmp/..")]
    public void Dangerous_paths_are_refused(string path)
    {
        // Without any flag nothing could be deleted even if the path were taken.
        Assert.Throws<ArgumentException>(() => FileTools.DeleteFrom(path, DeleteFromFlags.None));
        Assert.Throws<ArgumentException>(() => FileTools.ForcePath(path));
    }

    /// <summary>
    /// "%25" and "#" come back untouched, which would fail if the path were treated as a URI. The
    /// folder may be given with or without its closing slash.
    /// </summary>
    [Theory]
    [InlineData("/data/app/saves/a b.json", "/data/app", "saves/a b.json")]
    [InlineData("/data/app/100%25#1.json", "/data/app/", "100%25#1.json")]
    [InlineData("/data/other/a", "/data/app", "../other/a")]
    public void A_path_is_told_from_a_folder(string full, string folder, string expected) =>
        Assert.Equal(expected, FileTools.GetRelativePath(full, folder));

    /// <summary>
    /// Below Resources the result gains a closing slash, and Resources itself gives an empty name.
    /// A path without that folder is returned as it came.
    /// </summary>
    [Theory]
    [InlineData("Assets/Resources/Icons/star", "Icons/star/")]
    [InlineData("Assets/Resources", "")]
    [InlineData("Assets/Other", "Assets/Other")]
    public void A_resource_is_named_from_its_folder(string path, string expected) =>
        Assert.Equal(expected, FileTools.ExtractResourcePath(path));

    [Fact]
    public void Items_are_listed_by_folder()
    {
        var content = DataFolders.Content;
        // The list holds one path per line; "root" has no folder and is therefore found under "/".
        File.WriteAllText(Path.Combine(_folder, "resources.txt"), "ui/icons/star\nui/icons/Moon\nroot\n");
        try
        {
            DataFolders.Content = _folder;
            // The folder is matched in any case, while item names keep theirs, as "Moon" shows.
            Assert.Equal(["star", "Moon"], ResourcesManager.GetItems("UI/Icons/"));
            Assert.Equal(["root"], ResourcesManager.GetItems("/"));
            Assert.Empty(ResourcesManager.GetItems("nothing"));
        }
        finally
        {
            DataFolders.Content = content;
        }
    }

    [Fact]
    public void Packed_data_comes_back()
    {
        var packed = UnsortedExtensions.Zip(new byte[1000]);

        // The packed form opens with the unpacked length in four bytes, lowest first: 1000 = 3 *
        // 256 + 232, and 232 is 0xE8.
        Assert.Equal([0xE8, 3, 0, 0], packed[..4]);
        Assert.Equal(new byte[1000], UnsortedExtensions.Unzip(packed));
        Assert.Equal("", UnsortedExtensions.Unzip(UnsortedExtensions.Zip("")));
        Assert.Equal("Grüße", UnsortedExtensions.Unzip(UnsortedExtensions.Zip("Grüße")));
    }

    [Theory]
    [InlineData(0xE9, 0x03)]   // says one byte more than there is
    [InlineData(0xE7, 0x03)]   // says one byte less
    [InlineData(0xFF, 0xFF)]   // says two thousand million
    public void Packed_data_that_lies_about_its_length_is_refused(byte low, byte rest)
    {
        var packed = UnsortedExtensions.Zip(new byte[1000]);
        (packed[0], packed[1]) = (low, rest);
        // The huge case needs all four length bytes: FF FF FF 7F is 2147483647, the largest int
        // and still positive.
        if (rest == 0xFF)
            (packed[2], packed[3]) = (0xFF, 0x7F);

        Assert.Throws<InvalidDataException>(() => UnsortedExtensions.Unzip(packed));
        // Three bytes are too few even for the length.
        Assert.Throws<InvalidDataException>(() => UnsortedExtensions.Unzip(packed[..3]));
    }

    sealed class Plate
    {
        public List<int> Items = [];
        public string? Name { get; set; }
        int _hidden;

        public int Hidden => _hidden;

        public void Hide(int value) => _hidden = value;
    }

    [Fact]
    public void A_copy_has_the_same_public_members()
    {
        object plate = new Plate { Items = [1], Name = "soup" };
        ((Plate)plate).Hide(3);

        // The copy is shallow: both plates share one list. Unlike object.MemberwiseClone, it
        // leaves private fields at their defaults, so Hidden is 0 although the source holds 3.
        var copy = (Plate)UnsortedExtensions.MemberwiseClone(plate);

        Assert.Same(((Plate)plate).Items, copy.Items);
        Assert.Equal(("soup", 0), (copy.Name, copy.Hidden));
        Assert.True(UnsortedExtensions.FastSequenceEqual<int>(null, null));
        // Null equals null, but an empty sequence does not equal null.
        Assert.False(UnsortedExtensions.FastSequenceEqual<int>([], null));
        Assert.True(UnsortedExtensions.FastSequenceEqual<int>([1, 2], new List<int> { 1, 2 }));
        Assert.False(UnsortedExtensions.FastSequenceEqual<int>([1, 2], [1, 3]));
    }
}
