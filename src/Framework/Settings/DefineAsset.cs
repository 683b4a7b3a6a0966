using Engine;

namespace Varnholt.AppModules;

/// <summary>A list of symbols that the build defines.</summary>
public sealed class DefineAsset : Asset
{
    public const string PrefsKey = "__APPMODULES_DEFINES";

    [Authored]
    public sealed class DefineWrapper
    {
        public string Define = "";

        public override string ToString() => Define;
    }

    public List<DefineWrapper> Defines = [];
}
