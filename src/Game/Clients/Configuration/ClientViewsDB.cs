using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Config;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>Everybody who can come as a guest.</summary>
public sealed class ClientViewsDB : ScriptableDatabase<ClientViewConfig>, IContentCheck
{
    Dictionary<ClientViewType, ClientViewConfig>? _cache;

    /// <exception cref="KeyNotFoundException">Nobody looks like that.</exception>
    public ClientViewConfig Get(ClientViewType type)
    {
        if (!TryGet(type, out var config))
            Prod.LogWarning(type.ToString(), this);
        return config ?? throw new KeyNotFoundException($"There is no guest who looks like {type}.");
    }

    public bool TryGet(ClientViewType type, [NotNullWhen(true)] out ClientViewConfig? config) => (_cache ??= ByType()).TryGetValue(type, out config);

    public ClientViewConfig GetRandom() => DB[Engine.Random.Range(0, DB.Count)];

    public void CheckContent(Action<string> report)
    {
        var taken = new Dictionary<ClientViewType, string>();
        foreach (var view in DB)
        {
            if (!Assets.Exists(view.ViewRef.Address))
                report($"{view.Id} has no template \"{view.ViewRef}\"");
            if (!taken.TryAdd(view.Type, view.Id))
                report($"{view.Id} and {taken[view.Type]} have the same type {view.Type:D}");
        }
    }

    Dictionary<ClientViewType, ClientViewConfig> ByType()
    {
        var views = new Dictionary<ClientViewType, ClientViewConfig>();
        foreach (var view in DB)
            views.Add(view.Type, view);
        return views;
    }
}
