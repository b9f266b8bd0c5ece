/*
 * Serves a catalog and its files from memory by putting its own function in AssetCatalogs.Fetch.
 * Add collects entries and contents and can be chained; LoadAsync then writes the catalog from
 * them, so entries must be added before it. The hook is static, so the instance made last is the
 * one that answers.
 */
using System.Text;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.Assets;

/// <summary>A content tree in memory. Files come when the test lets them.</summary>
internal sealed class TestContent
{
    private readonly List<CatalogEntry> entries = [];
    private readonly Dictionary<string, byte[]> files = [];

    public TestContent()
    {
        AssetCatalogs.Properties["BaseUrl"] = "https://content";
        AssetCatalogs.Fetch = async path =>
        {
            // Noted before the wait, so a test can see requests that are still held back.
            Fetched.Add(path);
            if (Gate != null) await Gate;
            return files.GetValueOrDefault(path) ?? throw new HttpRequestException($"{path} is not there.");
        };
    }

    public List<string> Fetched { get; } = [];

    /// <summary>What the files wait for.</summary>
    public Task? Gate { get; set; }

    public static byte[] Picture { get; } = ImageCodec.EncodePng(new Texture(2, 2));

    /// <summary>
    /// A null text lists the entry without a file, so fetching it fails; an empty one stands for
    /// the picture.
    /// </summary>
    public TestContent Add(string address, string type, string? text = "", string[]? labels = null, string[]? deps = null)
    {
        entries.Add(new() { Address = address, Id = "id-" + address, Type = type, Path = "{BaseUrl}/" + address, Labels = labels ?? [], Deps = deps ?? [] });
        if (text != null) files["https://content/" + address] = text.Length == 0 ? Picture : Encoding.UTF8.GetBytes(text);
        return this;
    }

    public Task LoadAsync()
    {
        files["https://content/catalog"] = Encoding.UTF8.GetBytes(new CatalogFile { Entries = entries }.ToJson());
        return AssetCatalogs.LoadAsync("https://content/catalog", "test");
    }
}
