using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text.Json;
using System.Threading;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace GameServer;

/// <summary>
/// Stands in for the game's server: accounts, saves and the game's configuration, all on this machine. It can be told to
/// misbehave, because that is what the game has to live with.
/// </summary>
public sealed class GameServerHost : IAsyncDisposable
{
    const int NoSave = 1;   // the code by which the game knows that there is nothing to download

    readonly WebApplication _app;
    readonly Lock _lock = new();
    readonly List<string> _requests = [];
    readonly string? _folder;
    TaskCompletionSource _recovery = new(TaskCreationOptions.RunContinuationsAsynchronously);

    GameServerHost(WebApplication app, string? folder) => (_app, _folder, Accounts) = (app, folder, new(folder));

    public string Address => _app.Urls.First();

    public Accounts Accounts { get; }

    public List<Trouble> Troubles { get; } = [];

    /// <summary>Paths that were asked for until now, in their order.</summary>
    public List<string> Requests
    {
        get
        {
            lock (_lock)
                return [.. _requests];
        }
    }

    /// <summary>What was told about how the game is played, with what the server has answered. 0 is no answer.</summary>
    public List<(int Status, JsonElement Payload)> Collected { get; } = [];

    /// <summary>What it answers to the next payloads.</summary>
    public int CollectionStatus { get; set; } = StatusCodes.Status200OK;

    /// <summary>What the game can be told to change while it runs; also a file "variables.json" in the folder.</summary>
    public string? Variables { get; set; }

    public bool Maintenance { get; set; }

    public bool UpdateRequired { get; set; }

    /// <summary>Where the game is told to look for the other parts of the server; usually here.</summary>
    public Func<string, Uri>? PlaceOf { get; set; }

    /// <param name="port">0 takes a free one.</param>
    /// <param name="folder">Keeps accounts and saves, and has the configuration in files "gameconfig-PROTOCOL.json".</param>
    public static async Task<GameServerHost> StartAsync(int port = 0, string? folder = null)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning);
        builder.WebHost.UseUrls($"http://127.0.0.1:{port}");
        var server = new GameServerHost(builder.Build(), folder);
        server.Map();
        await server._app.StartAsync();
        return server;
    }

    public void ForgetRequests()
    {
        lock (_lock)
            _requests.Clear();
    }

    /// <summary>Ends all troubles. Whoever waits for a slow answer gets it now.</summary>
    public void Recover()
    {
        lock (_lock)
        {
            Troubles.Clear();
            _recovery.SetResult();
            _recovery = new(TaskCreationOptions.RunContinuationsAsynchronously);
        }
    }

    public Task RunAsync() => _app.WaitForShutdownAsync();

    public async ValueTask DisposeAsync() => await _app.DisposeAsync();

    void Map()
    {
        _app.Use(MisbehaveAsync);
        _app.MapGet("/config/user/1.0/config", ShowPlaces);

        _app.MapPost("/identity/createAccount", (CreateAccountRequest request) =>
        {
            lock (_lock)
            {
                var account = Accounts.Open(request.DeviceId, request.Social);
                return Results.Json(new
                {
                    accountId = account.Id,
                    accessToken = account.AccessToken,
                    apiToken = Accounts.MakeToken(account),
                    social = account.Identities,
                });
            }
        });
        _app.MapPost("/identity/authAccount", (AuthRequest request) =>
            GiveToken(Accounts.Find(request.AccountId) is { } account && account.AccessToken == request.AccessToken ? account : null));
        _app.MapPost("/identity/refreshToken", (RefreshRequest request) => GiveToken(Accounts.FindByOldToken(request.Token)));
        _app.MapGet("/identity/profiles", (HttpRequest request) =>
            For(request, static account => Results.Json(new { profiles = account.Identities })));
        _app.MapPost("/identity/linkAccount", (HttpRequest request, LinkRequest link) =>
            For(request, account => Link(account, link.Social)));
        _app.MapPost("/identity/unlinkAccount", (HttpRequest request, UnlinkRequest unlink) =>
            For(request, account => Unlink(account, unlink.Network)));

        _app.MapGet("/cloud/meta", (HttpRequest request) => For(request, static account =>
            account.Save == null ? RefuseSave() : Results.Json(account.Save)));
        _app.MapGet("/cloud/download", (HttpRequest request) => For(request, account =>
            Accounts.ReadSave(account) is { } save ? Results.Bytes(save) : RefuseSave()));
        _app.MapPost("/cloud/upload", async (HttpRequest request) =>
        {
            var form = await request.ReadFormAsync();
            using var save = new MemoryStream();
            if (form.Files["data"] is { } file)
                await file.CopyToAsync(save);
            return For(request, account => Keep(account, form, save.ToArray()));
        });

        _app.MapGet("/game/gameconfig/{protocol:int}/hash", (int protocol) =>
            ReadConfig(protocol) is { } config ? Results.Json(new { hash = HashOf(config) }) : RefuseConfig());
        _app.MapGet("/game/gameconfig/{protocol:int}", (int protocol) =>
            ReadConfig(protocol) is { } config ? Results.Bytes(config, "application/json") : RefuseConfig());

        _app.MapPost("/api/user/1.1/submitPayload", (HttpContext context, JsonElement payload) =>
        {
            lock (_lock)
                Collected.Add((CollectionStatus, payload));
            if (CollectionStatus == 0)
                context.Abort();
            return Results.StatusCode(CollectionStatus == 0 ? StatusCodes.Status500InternalServerError : CollectionStatus);
        });
        _app.MapGet("/variables", () =>
            (Variables ?? ReadFile("variables.json")) is { } variables ? Results.Text(variables, "application/json") : Results.NotFound());

        _app.MapGet("/content/{name}", (string name) =>
        {
            var file = _folder == null ? null : Path.Combine(_folder, "content", Path.GetFileName(name));
            return File.Exists(file) ? Results.Bytes(File.ReadAllBytes(file)) : Results.NotFound();
        });

        // For whoever plays against it: curl -X POST "ADDRESS/trouble?path=/cloud&kind=Slow&amount=2", and DELETE to end all of it.
        _app.MapPost("/trouble", (string path, TroubleKind kind, double? amount, int? times) =>
        {
            lock (_lock)
                Troubles.Add(new(path, kind, amount ?? 0, times ?? int.MaxValue));
        });
        _app.MapDelete("/trouble", Recover);
    }

    async Task MisbehaveAsync(HttpContext context, RequestDelegate next)
    {
        var trouble = Take(context.Request.Path.Value!, out var recovery);
        switch (trouble?.Kind)
        {
            case TroubleKind.Slow:
                await Task.WhenAny(recovery, Task.Delay(TimeSpan.FromSeconds(trouble.Amount), context.RequestAborted));
                context.RequestAborted.ThrowIfCancellationRequested();
                break;
            case TroubleKind.Fail:
                await Refuse((int)trouble.Amount, "As it was told to.").ExecuteAsync(context);
                return;
            case TroubleKind.Nonsense:
                await context.Response.WriteAsync("<html>Welcome to the hotel. Please accept our conditions.</html>");
                return;
            case TroubleKind.Drop:
                context.Abort();
                return;
            case TroubleKind.Huge:
                var megabyte = new byte[1 << 20];
                for (var i = 0; i < trouble.Amount; i++)
                    await context.Response.Body.WriteAsync(megabyte, context.RequestAborted);
                return;
            case TroubleKind.Redirect:
                context.Response.Redirect("https://example.com" + context.Request.Path);
                return;
            case TroubleKind.DropLate:
                var line = context.Response.Body;
                using (var answer = new MemoryStream())
                {
                    context.Response.Body = answer;
                    await next(context);
                    context.Response.ContentLength = answer.Length;
                    await line.WriteAsync(answer.ToArray().AsMemory(0, (int)answer.Length / 2));
                    await line.FlushAsync();
                }
                context.Abort();
                return;
        }
        await next(context);
    }

    Trouble? Take(string path, out Task recovery)
    {
        lock (_lock)
        {
            recovery = _recovery.Task;
            _requests.Add(path);
            var at = Troubles.FindIndex(trouble => path.StartsWith(trouble.Path, StringComparison.Ordinal));
            if (at < 0)
                return null;
            var taken = Troubles[at];
            if (taken.Times == 1)
                Troubles.RemoveAt(at);
            else
                Troubles[at] = taken with { Times = taken.Times - 1 };
            return taken;
        }
    }

    IResult ShowPlaces() => Results.Json(new
    {
        availability = new { maintenance = Maintenance, updateRequired = UpdateRequired },
        clusters = new[]
        {
            new
            {
                region = "global",
                services = new[] { ("Identity", "/identity"), ("CloudSave", "/cloud"), ("Lumo", "/game") }.Select(part =>
                {
                    var place = PlaceOf?.Invoke(part.Item1) ?? new Uri(Address);
                    return new { service = part.Item1, proto = place.Scheme, host = place.Host, port = place.Port, uri = part.Item2 };
                }),
            },
        },
    });

    /// <summary>Only with a token that is still good.</summary>
    IResult For(HttpRequest request, Func<Account, IResult> answer)
    {
        lock (_lock)
        {
            return Accounts.FindByToken(request.Headers["X-Access-Token"]) is { } account
                ? answer(account)
                : Refuse(StatusCodes.Status401Unauthorized, "The token is too old.");
        }
    }

    IResult GiveToken(Account? account)
    {
        lock (_lock)
        {
            return account != null
                ? Results.Json(new { accountId = account.Id, apiToken = Accounts.MakeToken(account) })
                : Refuse(StatusCodes.Status412PreconditionFailed, "Nobody knows this account.");
        }
    }

    IResult Link(Account account, Identity identity)
    {
        const int success = 0, networkUsed = 2, linkedToAnotherAccount = 3;
        var isUsed = account.Identities.Exists(known => known.Network == identity.Network);
        var result = isUsed ? networkUsed : Accounts.FindOwner(identity) != null ? linkedToAnotherAccount : success;
        if (result == success)
        {
            account.Identities.Add(identity with { Token = null });
            Accounts.Store();
        }
        return Results.Json(new { result, social = account.Identities });
    }

    IResult Unlink(Account account, int network)
    {
        const int success = 0, failed = 1, lastNetwork = 4;
        var isKnown = account.Identities.Exists(known => known.Network == network);
        var result = !isKnown ? failed : account.Identities.Count == 1 ? lastNetwork : success;
        if (result == success)
        {
            account.Identities.RemoveAll(known => known.Network == network);
            Accounts.Store();
        }
        return Results.Json(new { result, social = account.Identities });
    }

    IResult Keep(Account account, IFormCollection form, byte[] save)
    {
        if (save.Length == 0 || Hash(save) != form["data_hash"])
            return Refuse(StatusCodes.Status400BadRequest, "The save has not arrived as it was sent.");
        var meta = new SaveMeta(
            account.Id,
            form["version"],
            Cooldown: 0,
            Progress: long.Parse(form["progress"]!),
            ProgressStep: long.Parse(form["progressStep"]!),
            ForceReplace: false,
            save.Length,
            Hash(save),
            LastUpdate: Now);
        Accounts.Keep(account, meta, save);
        return Results.Json(meta);
    }

    byte[]? ReadConfig(int protocol)
    {
        var file = _folder == null ? null : Path.Combine(_folder, $"gameconfig-{protocol}.json");
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    string? ReadFile(string name)
    {
        var file = _folder == null ? null : Path.Combine(_folder, name);
        return File.Exists(file) ? File.ReadAllText(file) : null;
    }

    static string? HashOf(byte[] config) => JsonDocument.Parse(config).RootElement.GetProperty("hash").GetString();

    static IResult RefuseSave() => Refuse(StatusCodes.Status400BadRequest, "There is no save.", NoSave);

    static IResult RefuseConfig() => Refuse(StatusCodes.Status400BadRequest, "There is no such configuration.");

    static IResult Refuse(int status, string message, int code = 0) => Results.Json(new Refusal(code, message), statusCode: status);

#pragma warning disable RS0030 // The server is another machine, with a clock of its own.
    static DateTime Now => DateTime.UtcNow;
#pragma warning restore RS0030

    static string Hash(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));
}
