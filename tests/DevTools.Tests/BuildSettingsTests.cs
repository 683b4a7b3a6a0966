using System.Linq;
using System.Text;
using Game.Tests;
using Varnholt.CI;
using Varnholt.CI.Settings;

namespace DevTools.Tests;

public sealed class BuildSettingsTests : GameTest
{
    static byte[] Profile(string uuid, string appId, int length = 0) =>
        Encoding.UTF8.GetBytes($"noise<key>UUID</key>\n\t<string>{uuid}</string>\n<key>application-identifier</key>\n  <string>{appId}</string>".PadRight(length));

    [Theory]
    [InlineData("12345678901", "AB12.org.cafe", 200, "org.cafe", true)]
    [InlineData("1234567890", "AB12.org.cafe", 200, "org.cafe", false)]
    [InlineData("12345678901", "aB12.org.cafe", 200, null, false)]
    public void A_profile_is_read_out_of_its_file(string uuid, string appId, int length, string? found, bool isValid)
    {
        var pack = new iOSSigningPack(ProfileTypeEnum.AdHoc) { Main = new("", "", "", "", Profile(uuid, appId, length)) };
        Assert.False(pack.Main.IsValid);
        pack.Validate();
        Assert.Equal((uuid, found, isValid), (pack.Main.UUID, pack.Main.AppId, pack.Main.IsValid));
    }

    [Theory]
    [InlineData(100, false), InlineData(101, true)]
    public void A_file_that_is_too_short_is_no_profile(int length, bool isValid) => Assert.Equal(isValid, new ProvisionProfile("12345678901", "org.cafe", "", "", new byte[length]).IsValid);

    [Fact]
    public void Settings_have_their_usual_values_and_no_secrets()
    {
        var settings = ContinuousIntegrationSettings.Instance!;
        Assert.Equal(["Version", "Android", "iOS", "tvOS", "Standalone", "Switch"], settings.SubNodes.Select(static node => node!.NodeName));
        Assert.Equal(("Builds/Android.apk", "Builds/tvOS"), (settings.Android.BuildPath, settings.tvOS.BuildPath));
        Assert.Equal("content/built", settings.ContentBundleDirectory);
        Assert.EndsWith("do nothing", settings.RemoveDisabledDefinesHint);

        settings.Android.KeystoreAlias = "café";
        Assert.False(settings.Android.IsSigningValid);
        foreach (var secret in (string[])["KEYSTORE_PASSWORD", "KEYALIAS_PASSWORD"])
            Environment.SetEnvironmentVariable(secret, "x");
        Assert.True(settings.Android.IsSigningValid);
        settings.Android.KeystoreAlias = new AndroidSettings().KeystoreAlias;
        Assert.False(settings.Android.IsSigningValid);
        foreach (var secret in (string[])["KEYSTORE_PASSWORD", "KEYALIAS_PASSWORD"])
            Environment.SetEnvironmentVariable(secret, null);
    }

    [Fact]
    public void The_first_pack_of_a_kind_counts()
    {
        var first = new iOSSigningPack(ProfileTypeEnum.AppStore);
        var settings = new iOSSettings { Signing = [first, new(ProfileTypeEnum.AppStore)] };
        Assert.Same(first, settings.GetSigningPack(ProfileTypeEnum.AppStore));
        Assert.Null(settings.GetSigningPack(ProfileTypeEnum.AdHoc));
    }

    [Fact]
    public void A_build_server_may_leave_things_out()
    {
        Assert.Null(CloudBuildManifest.Load());
        Assert.Equal(new() { ScmBranch = "main", BuildStartTime = "2030-06-03T09:00:00Z" }, CloudBuildManifest.Parse("""{ "scmBranch": "main", "buildStartTime": "2030-06-03T09:00:00Z", "other": 1 }"""));
    }
}
