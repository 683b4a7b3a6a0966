using Engine;
using Game.Config;

namespace Game.Clients;

/// <summary>One look that guests can have, and the template that shows it.</summary>
public sealed class ClientViewConfig : IdentifiableScriptable
{
    [Authored] ClientViewType _type;
    [Authored] AssetReference<SceneObject> _viewRef;

    public ClientViewType Type => _type;

    /// <summary>The address of the template.</summary>
    public AssetReference<SceneObject> ViewRef => _viewRef;
}
