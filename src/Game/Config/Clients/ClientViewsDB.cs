using System.Diagnostics.CodeAnalysis;
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>Everybody who can come as a guest.</summary>
public sealed class ClientViewsDB : ScriptableDatabase<ClientViewConfig>
{
    Dictionary<ClientViewType, ClientViewConfig>? _cache;

    /// <exception cref="KeyNotFoundException">Nobody looks like that.</exception>
    public ClientViewConfig Get(ClientViewType type)
    {
        if (!TryGet(type, out var config))
            Prod.LogWarning(type.ToString(), this);
        return config ?? throw new KeyNotFoundException($"There is no guest who looks like {type}.");
    }

    public bool TryGet(ClientViewType type, [NotNullWhen(true)] out ClientViewConfig? config)
    {
        _cache ??= ByType();
        return _cache.TryGetValue(type, out config);
    }

    /// <summary>Chooses somebody who looks like nobody that is there or expected, as long as there is one.</summary>
    public ClientViewConfig GetRandom()
    {
        var absent = DB.Where(static view => !view.IsExpected).ToList();
        var choice = absent.Count > 0 ? absent : DB;
        return choice[Engine.Random.Range(0, choice.Count)];
    }

    /// <summary>Lets go of all looks that nobody expects any more. Call it when the next guests are ready: many looks come again.</summary>
    public void ForgetUnexpected()
    {
        var anyGone = false;
        foreach (var view in DB)
            anyGone |= view.ForgetUnlessExpected();
        if (!anyGone)
            return;
        foreach (var view in DB)
            view.Keep();
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        var taken = new Dictionary<ClientViewType, string>();
        foreach (var view in DB)
        {
            if (!view.ViewRef.IsSet)
                Assets.Report(view, $"{view.Id} needs \"viewRef\", his template");
            if (view.Type == ClientViewType.Unknown)
                Assets.Report(view, $"{view.Id} needs a \"type\": a number that nobody else has, such as {FindFreeNumber()}");
            else if (!taken.TryAdd(view.Type, view.Id))
                Assets.Report(view, $"{view.Id} and {taken[view.Type]} have the same type {view.Type:D}");
        }
    }

    int FindFreeNumber() => DB.Max(static view => (int)view.Type) + 1;

    Dictionary<ClientViewType, ClientViewConfig> ByType()
    {
        var views = new Dictionary<ClientViewType, ClientViewConfig>();
        foreach (var view in DB)
            views.Add(view.Type, view);
        return views;
    }
}
