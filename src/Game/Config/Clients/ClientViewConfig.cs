using Engine;
using Game.Clients;

namespace Game.Config;

/// <summary>One look that guests can have, and the template that shows it.</summary>
public sealed class ClientViewConfig : IdentifiableScriptable
{
    [Authored] ClientViewType _type;
    [Authored] AssetReference<SceneObject> _viewRef;
    [Authored] string _kind = "";

    AssetHandle<SceneObject>? _template;
    Task<ClientView>? _loading;
    int _expecting;   // rooms and visitors

    public ClientViewType Type => _type;

    /// <summary>How he behaves: a line of config/balance/traits.tsv.</summary>
    public string Kind => _kind;

    /// <summary>The address of the template.</summary>
    public AssetReference<SceneObject> ViewRef => _viewRef;

    /// <summary>The template of somebody who may come. It is there for everybody until as many have dismissed this look as have expected it. Whoever asks after a failure tries anew.</summary>
    /// <exception cref="InvalidOperationException">There is no such template.</exception>
    public Task<ClientView> ExpectAsync()
    {
        _expecting++;
        return _loading is { IsFaulted: false } loading ? loading : _loading = Load();
    }

    /// <summary>Nobody who looks like that will come any more, as far as one of those is concerned who expected him.</summary>
    public void Dismiss() => _expecting--;

    /// <summary>Lets go of the template, and of the figure with its pictures, unless somebody is expected who looks like that.</summary>
    /// <returns>They were there, and are gone.</returns>
    internal bool ForgetUnlessExpected()
    {
        if (_expecting > 0 || _loading is not { IsCompleted: true })
            return false;
        Figure?.LetGo();
        _template?.Release();
        _template = null;
        _loading = null;
        return true;
    }

    /// <inheritdoc cref="FigureData.Keep"/>
    internal void Keep() => Figure?.Keep();

    FigureData? Figure => _loading is { IsCompletedSuccessfully: true } loaded ? loaded.Result.Figure : null;

    async Task<ClientView> Load()
    {
        _template?.Release();
        _template = _viewRef.LoadAsync();
        var template = await _template.Task;
        return template?.Get<ClientView>() ?? throw new InvalidOperationException($"\"{_viewRef}\" is no template of a guest.");
    }
}
