using System.IO;
using System.Linq;
using System.Text.Json;

namespace GameServer;

/// <summary>All accounts with their saves, in a folder when there is one, else in memory.</summary>
public sealed class Accounts
{
    const int Local = 0;

    readonly string? _folder;
    readonly Dictionary<string, Account> _accounts;
    readonly Dictionary<string, string> _tokens = [];   // and whose they are
    readonly Dictionary<string, byte[]> _saves = [];

    public Accounts(string? folder)
    {
        _folder = folder;
        if (folder != null)
            Directory.CreateDirectory(folder);
        _accounts = folder != null && File.Exists(AccountsFile) ? ReadAccounts() : [];
    }

    Dictionary<string, Account> ReadAccounts() =>
        JsonSerializer.Deserialize<Dictionary<string, Account>>(File.ReadAllText(AccountsFile))!;

    string AccountsFile => Path.Combine(_folder!, "accounts.json");

    public IReadOnlyCollection<Account> All => _accounts.Values;

    /// <summary>The account of that identity, else that of the device, else a new one.</summary>
    public Account Open(string deviceId, Identity? social)
    {
        var account = social != null ? FindOwner(social) : FindOwner(new(Local, deviceId, null, null));
        if (account != null)
            return account;
        account = new() { Id = NewSecret(8), AccessToken = NewSecret(32), Identities = { new(Local, deviceId, "", null) } };
        if (social != null)
            account.Identities.Add(social with { Token = null });
        _accounts.Add(account.Id, account);
        Store();
        return account;
    }

    public Account? Find(string id) => _accounts.GetValueOrDefault(id);

    public Account? FindOwner(Identity identity) =>
        _accounts.Values.FirstOrDefault(account => account.Identities.Exists(
            known => known.Network == identity.Network && known.UserId == identity.UserId));

    public Account? FindByToken(string? token) => token != null && _tokens.TryGetValue(token, out var id) ? Find(id) : null;

    public string MakeToken(Account account)
    {
        var token = NewSecret(16);
        _tokens[token] = account.Id;
        return token;
    }

    /// <summary>Every token that is in use becomes too old. The server still knows whose it was.</summary>
    public void EndTokens()
    {
        foreach (var (token, id) in _tokens.ToArray())
        {
            _tokens.Remove(token);
            _tokens["old " + token] = id;
        }
    }

    public Account? FindByOldToken(string token) => FindByToken(token) ?? FindByToken("old " + token);

    /// <summary>Forgets all accounts and saves, as if the server had lost everything.</summary>
    public void Forget()
    {
        _accounts.Clear();
        _tokens.Clear();
        _saves.Clear();
    }

    public void Keep(Account account, SaveMeta meta, byte[] save)
    {
        account.Save = meta;
        if (_folder == null)
            _saves[account.Id] = save;
        else
            File.WriteAllBytes(SaveFile(account), save);
        Store();
    }

    public byte[]? ReadSave(Account account) =>
        account.Save == null ? null : _folder == null ? _saves.GetValueOrDefault(account.Id) : File.ReadAllBytes(SaveFile(account));

    public void Store()
    {
        if (_folder != null)
            File.WriteAllText(AccountsFile, JsonSerializer.Serialize(_accounts));
    }

    string SaveFile(Account account) => Path.Combine(_folder!, account.Id + ".save");

    static string NewSecret(int bytes) => Convert.ToHexStringLower(System.Security.Cryptography.RandomNumberGenerator.GetBytes(bytes));
}
