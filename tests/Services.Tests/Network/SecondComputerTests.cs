/*
 * Takes a save the whole way from one computer to another: save and upload on the first, switch to
 * the linked account on the second, then download and put it in place of the local save. Each
 * computer is a folder with its own preferences and storage, plus a new device id for the second.
 */
using System.IO;
using Engine;
using Services.Network;
using Services.Storage;
using Services.Tests.Storage;
using SVCore;

namespace Services.Tests.Network;

public sealed class SecondComputerTests : NetworkTest
{
    [Fact]
    public void A_player_goes_on_at_a_second_computer()
    {
        var storage = StartSaves("first");
        storage.Get<Purse>().Coins.Value = 7;
        Assert.True(Play(storage.SaveDirty()));
        var network = Connect();
        Assert.Equal(LinkAccountResultEnum.Success, Play(network.Auth.LinkAsync(SocialNetwork.Facebook)).Result);
        // The file at CatalogPath is what travels, so the seven coins had to be saved to it first.
        Assert.True(Play(network.SendAsync(new CommandSaveGameSet(new(1003, storage.SerializedTotalPlayTime), storage.CatalogPath))).IsSuccess);
        End(network);
        storage.Parent!.Dispose();

        ThisDevice = new();
        storage = StartSaves("second");
        // A different amount, so that the seven at the end can only come from the download.
        storage.Get<Purse>().Coins.Value = 1;
        network = Connect();
        // The inner call is refused, because the profile belongs to the first account, and returns
        // the profile to switch to.
        Assert.True(Play(network.Auth.SwitchToProfileAsync(Play(network.Auth.LinkAsync(SocialNetwork.Facebook)).Profile!)));
        var meta = Play(network.SendAsync(new CommandSaveGameMetaGet()));
        var download = Play(network.SendAsync(new CommandSaveGameGet(meta)));
        Assert.True(Play(download.Writing));
        Assert.Equal(StorageReplacement.Done, Play(storage.ReplaceAsync(download.Path!)));
        // Replacing the file does not suffice here: the storage is switched off and on and
        // initialized again before the purse is read.
        Play(storage.SetActiveAsync(false));
        Play(storage.SetActiveAsync(true));
        Play(storage.InitializeAsync());
        Assert.Equal(7, storage.Get<Purse>().Coins.Value);
    }

    StorageNode StartSaves(string folder)
    {
        // The folder has to be set before the preferences are reloaded and the storage is built
        // upon it.
        DataFolders.Player = Path.Combine(Folder, folder);
        Preferences.Reload();
        var root = new SavesRoot(DataFolders.Player, typeof(Purse));
        Play(NodeLifecycle.RunAsync(root));
        Play(root.Storage.InitializeAsync());
        return root.Storage;
    }
}
