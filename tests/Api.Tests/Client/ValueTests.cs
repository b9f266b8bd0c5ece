/*
 * Checks how ApiClient turns values into parts of a request and a reply into a file. Nothing is
 * sent: the tests call the client's methods directly and look at what they return, for forms at
 * the content of the prepared request. xUnit creates a new client for each test, so the
 * configuration set in one does not reach another.
 */
using System.Text;
using Moxaris.Services.Client;

namespace Moxaris.Api.Tests.Client;

public class ValueTests
{
    private readonly ApiClient client = new("https://api.moxaris.test");

    /// <summary>
    /// A JSON type is preferred as content type and keeps its spelling, while nothing offered gives
    /// application/json. Accept lists all types offered, unless application/json itself is among
    /// them, in any case; then it stands alone.
    /// </summary>
    [Theory]
    [InlineData("", "application/json", null)]
    [InlineData("text/plain application/vnd.x+json", "application/vnd.x+json", "text/plain,application/vnd.x+json")]
    [InlineData("APPLICATION/JSON text/plain", "APPLICATION/JSON", "application/json")]
    [InlineData("TEXT/PLAIN", "TEXT/PLAIN", "TEXT/PLAIN")]
    public void Chooses_content_types(string offered, string contentType, string? accept)
    {
        var types = offered.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal((contentType, accept), (client.SelectHeaderContentType(types), client.SelectHeaderAccept(types)));
    }

    [Fact]
    public void Long_texts_are_escaped_without_breaking_characters()
    {
        // The emoji takes the two characters at 32765 and 32766, so a piece of 32766 characters
        // would cut it in half, and a lone half cannot be restored by unescaping.
        var text = new string('a', 32765) + "🙂" + new string('é', 40000);
        Assert.Equal(text, Uri.UnescapeDataString(ApiClient.UrlEncode(text)));
    }

    [Fact]
    public void A_file_reply_lands_in_the_folder_for_files()
    {
        var folder = Directory.CreateTempSubdirectory();
        client.Configuration = new Configuration { TempFolderPath = folder.FullName };
        // The name tries to leave the folder; only its last part, report.pdf, may be used.
        var headers = new Dictionary<string, string> { ["Content-Disposition"] = "attachment; filename=\"../a/b/report.pdf\"" };
        using (var file = (Stream)client.Deserialize(new ApiReply(200, headers, [1, 2]), typeof(Stream))!)
            Assert.Equal((Path.Combine(folder.FullName, "report.pdf"), 2), (((FileStream)file).Name, file.Length));
        // The using above has closed the file by now; on Windows an open one could block the
        // deletion.
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Forms_and_files_go_out_as_such()
    {
        // The content type passed is JSON in both calls, yet the form fields decide the body:
        // multipart with a file, URL-encoded without one.
        Task<string> Body(Dictionary<string, FileParameter> files) => client.PrepareRequest(
            "/upload", HttpMethod.Post, [], null, new Dictionary<string, string>(), new Dictionary<string, string> { ["kind"] = "a b" }, files,
            new Dictionary<string, string>(), "application/json").Content!.ReadAsStringAsync();
        var parts = await Body(new() { ["f"] = client.ParameterToFile("f", Encoding.UTF8.GetBytes("text")) });
        Assert.Contains("name=kind", parts);
        Assert.Contains("filename=no_file_name_provided", parts);
        Assert.Equal("kind=a+b", await Body([]));
    }
}
