using System.IO;
using System.Linq;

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

    [Fact]
    public void What_is_new_brings_its_texts_in_a_folder_and_what_translators_overlooked_is_named()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "texts/tea"));
        File.WriteAllText(Path.Combine(_folder, "texts/tea/UI.tsv"), "key\ten\tde\ntea\tTea for {0}\tTee\nmilk\tMilk?\tMilch ?\nice\tIce?\tEis\u00a0?\n");
        Assert.Equal("Tea for two", Texts.Get("UI", "tea", "two"));
        Assert.Equal(["texts/UI.tsv(3)", "texts/tea/UI.tsv(2)", "texts/tea/UI.tsv(3)"], Texts.CheckAll().Select(static p => $"{p.File[p.File.IndexOf("texts", StringComparison.Ordinal)..]}({p.Line})"));
    }

    [Fact]
    public void A_new_language_lacks_its_texts_in_one_line_for_each_table_and_buries_no_other_mistake()
    {
        File.AppendAllText(Path.Combine(_folder, "texts/languages.tsv"), "it\tItaliano\n");
        File.WriteAllText(Path.Combine(_folder, "texts/Tea.tsv"), "key\ten\tde\tit\nmilk\tMilk\tMilch\tLatte\ntea\tTea for {0}\tTee\t\nice\tIce\tEis\t\n");
        Assert.Equal(
            ["Tea.tsv(3): \"tea\" has not the places {0}, but , in Deutsch", "Tea.tsv(3): column \"it\" lacks 2 of 3 texts, beginning with tea, ice",
            "UI.tsv(2): column \"it\" lacks 2 of 2 texts, beginning with hi, only", "UI.tsv(3): column \"de\" lacks 1 of 2 texts, beginning with only"],
            Texts.CheckAll().Select(static problem => problem.ToString().Split("texts/")[1]));
    }
}
