using Engine;
using Varnholt.AppModules;
using Varnholt.AppModules.Settings.Application;

namespace Varnholt.CI.Settings;

/// <summary>
/// How the game is signed for phones. The passwords of the key come from the developer's environment: no file holds them.
/// </summary>
public sealed class AndroidSettings : SettingsPart
{
    const string NoAlias = "not set";

    public string BuildPath = "Builds/Android.apk";
    public string KeystorePath = "release.keystore";
    public string KeystoreAlias = NoAlias;

    public static string KeystorePassword => Environment.GetEnvironmentVariable("KEYSTORE_PASSWORD") ?? "";

    public static string KeyaliasPassword => Environment.GetEnvironmentVariable("KEYALIAS_PASSWORD") ?? "";

    public bool IsSigningValid => KeyaliasPassword != "" && KeystorePassword != "" && KeystoreAlias is not ("" or NoAlias);

    public override string NodeName => "Android";
}

public enum iCloudContainerEnvironmentEnum
{
    Development = 0,
    Production = 1,
}

public enum ProfileTypeEnum
{
    Develop = 1,
    AdHoc = 2,
    AppStore = 3,
}

/// <summary>The profiles for one way of handing the game out.</summary>
[Authored]
public sealed class iOSSigningPack(ProfileTypeEnum profileType)
{
    public ProfileTypeEnum ProfileType = profileType;
    public ProvisionProfile Main = new(), Stickers = new();

    public iOSSigningPack() : this(ProfileTypeEnum.Develop) { }

    /// <summary>Reads profiles again that have their data, but nothing that was found in it.</summary>
    public void Validate()
    {
        if (Main.CanBeParsed)
            Main = ProvisionProfileUtils.ParseProfile(Main.Data);
        if (Stickers.CanBeParsed)
            Stickers = ProvisionProfileUtils.ParseProfile(Stickers.Data);
    }
}

/// <summary>What a phone and a television of the same maker have in common.</summary>
public abstract class SignedSettings(string buildPath) : SettingsPart
{
    public string BuildPath = buildPath;
    public iCloudContainerEnvironmentEnum iCloudEnvironment;
    public List<iOSSigningPack> Signing = [];

    public iOSSigningPack? GetSigningPack(ProfileTypeEnum type) => Signing.Find(pack => pack.ProfileType == type);
}

public sealed class iOSSettings() : SignedSettings("Builds/iOS")
{
    public override string NodeName => "iOS";
}

public sealed class tvOSSettings() : SignedSettings("Builds/tvOS")
{
    public override string NodeName => "tvOS";
}

public sealed class StandaloneSettings : SettingsPart
{
    public string Win64BuildPath = "Builds/Windows64/Windows64.exe";
    public string Win86BuildPath = "Builds/Windows86/Windows86.exe";
    public string MacOSXBuildPath = "Builds/MacOSX";

    public override string NodeName => "Standalone";
}

public sealed class SwitchSettings : SettingsPart
{
    public string BuildPath = "Builds/Build.nsp";

    public override string NodeName => "Switch";
}

/// <summary>The node at which the tree of settings shows the version.</summary>
public sealed class VersionUtil : SimpleModuleNode
{
    public override string NodeName => "Version";
}
