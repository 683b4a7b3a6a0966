using System.IO;

namespace Engine.Tests;

public sealed class TextTests : EngineTest
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public TextTests()
    {
        DataFolders.Content = _folder;
        Directory.CreateDirectory(Path.Combine(_folder, "texts"));
        File.WriteAllText(Path.Combine(_folder, "texts/languages.tsv"), "code\tname\nen\tEnglish\nde\tDeutsch\n");
        File.WriteAllText(Path.Combine(_folder, "texts/UI.tsv"), "key\tde\ten\nhi\tHallo {0}\tHello {0}\nonly\t\tOne\\ntwo\n");
    }

    public override void Dispose()
    {
        DataFolders.Content = _former;
        base.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void Texts_follow_the_language_and_fall_back_to_the_first()
    {
        Locale? told = null;
        Texts.LocaleChanged += l => told = l;
        Assert.Equal("Hello Ann", Texts.Get("UI", "hi", "Ann"));
        Assert.True(Texts.Select("de"));
        Assert.Equal("Deutsch", told!.NativeName);
        Assert.Equal("Hallo Ann", Texts.Get("UI", "hi", "Ann"));
        Assert.Equal("One\ntwo", Texts.Get("UI", "only"));
        Assert.False(Texts.Select("xx"));
        Assert.Null(Texts.Find("UI", "missing"));
        Assert.Equal("Hallo {0}", Texts.Find("UI", "hi"));
    }
}
