using Engine;
using Game.Clients;

namespace Game.Config;

/// <summary>A look that guests can have, and the template that shows it.</summary>
public sealed class ClientViewConfig : IdentifiableScriptable
{
    [Authored] ClientViewType _type;
    [Authored] AssetReference<SceneObject> _viewRef;
    [Authored] string _kind = "";

    AssetHandle<SceneObject>? _template;
    Task<ClientView>? _loading;
    int _expecting;   // levels and visitors of the menu that have asked for this look

    public ClientViewType Type => _type;

    /// <summary>How a guest of this look behaves: the name of a line in config/balance/traits.tsv.</summary>
    public string Kind => _kind;

    /// <summary>True while a guest of this look is there, or may come.</summary>
    public bool IsExpected => _expecting > 0;

    /// <summary>The address of the template.</summary>
    public AssetReference<SceneObject> ViewRef => _viewRef;

    /// <summary>
    /// Loads the template for a guest who may come. It stays until each call has been followed by one of <see cref="Dismiss"/>.
    /// After a failure the next call tries again.
    /// </summary>
    /// <exception cref="InvalidOperationException">There is no such template.</exception>
    public Task<ClientView> ExpectAsync()
    {
        _expecting++;
        if (_loading is null or { IsFaulted: true })
            _loading = Load();
        return _loading;
    }

    /// <summary>Takes one call of <see cref="ExpectAsync"/> back: that guest will not come any more.</summary>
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
