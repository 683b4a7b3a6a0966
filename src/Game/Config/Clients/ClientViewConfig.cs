using Engine;
using Game.Clients;

namespace Game.Config;

/// <summary>One look that guests can have, and the template that shows it.</summary>
public sealed class ClientViewConfig : IdentifiableScriptable
{
    [Authored] ClientViewType _type;
    [Authored] AssetReference<SceneObject> _viewRef;
    [Authored] string _kind = "";

    Task<ClientView>? _viewLoadPromise;

    public ClientViewType Type => _type;

    /// <summary>How he behaves: a line of config/balance/traits.tsv.</summary>
    public string Kind => _kind;

    /// <summary>The address of the template.</summary>
    public AssetReference<SceneObject> ViewRef => _viewRef;

    /// <summary>The template, loaded once for everybody. Whoever asks after a failure tries anew.</summary>
    /// <exception cref="InvalidOperationException">There is no such template.</exception>
    public Task<ClientView> LoadViewAsync() => _viewLoadPromise is { IsFaulted: false } loading ? loading : _viewLoadPromise = Load();

    async Task<ClientView> Load()
    {
        var template = await _viewRef.LoadAsync().Task;
        return template?.Get<ClientView>() ?? throw new InvalidOperationException($"\"{_viewRef}\" is no template of a guest.");
    }
}
