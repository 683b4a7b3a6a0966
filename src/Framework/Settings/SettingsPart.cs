using Engine;

namespace Varnholt.AppModules.Settings.Application;

/// <summary>Settings that are a part of others and have no file of their own.</summary>
public abstract class SettingsPart : Asset, IAppModuleNode
{
    public int EditorIcon => 0;
    public abstract string NodeName { get; }
    public IReadOnlyList<IAppModuleNode?>? SubNodes => null;
    public IReadOnlyList<AssetNode>? SubAssetNodes => null;
    public string? EditorAssetPath => null;
    EngineObject IAppModuleNode.Asset => this;
}

public sealed class AndroidSettings : SettingsPart
{
    [field: Authored] public string DeveloperPage { get; private set; } = "";

    /// <summary>The identifier of the running program, which cannot be changed.</summary>
    public string StoreIdentifier
    {
        get => App.Identifier;
        set => throw new InvalidOperationException("Can't set app identifier in runtime");
    }

    public override string NodeName => "Android";
}

public sealed class iOSSettings : SettingsPart
{
    [field: Authored] public string StoreIdentifier { get; private set; } = "123456789";

    [field: Authored] public string DeveloperPage { get; private set; } = "";

    public override string NodeName => "iOS";
}

/// <summary>The pages with the rules to which the player agrees.</summary>
public sealed class PolicySettings : SettingsPart
{
    [field: Authored] public string PrivacyPolicyLink { get; private set; } = "";

    [field: Authored] public string TermsLink { get; private set; } = "";

    public override string NodeName => "Policy";
}
