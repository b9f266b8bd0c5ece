/*
 * Checks that SdkGQLService stores an experience build given as a Build and refuses one given as
 * an UpsertExperienceBuildInput. Wire supplies the answer and records what was sent.
 */
using Moxaris.Api.Graph;
using Moxaris.Services.Configs;

namespace Moxaris.Api.Tests.Graph;

public sealed class SdkServiceTests : IDisposable
{
    private readonly Wire wire = new();

    public void Dispose() => wire.Dispose();

    [Fact]
    public async Task A_build_is_stored_in_one_form_only()
    {
        var service = new SdkGQLService(OperationFileImporter.FromAssembly(), "id", "access", "hash", BackendEnvironment.QA);
        wire.Answer = _ => Wire.Reply(200, """{"data":{"upsertExperienceBuild":{"build":{"id":"b1"}}}}""");
        Assert.Equal("b1",
            (await service.UpsertExperienceBuild(new ConsumerTypes.Build { id = "b1", status = ConsumerTypes.ExperienceBuildStatus.APPROVED }))!.build!.id);
        // The build is wrapped in "input", without its unset members.
        Assert.Contains("""{"input":{"id":"b1","status":"APPROVED"}}""", wire.Requests.Single().Body);

        await Assert.ThrowsAsync<NotImplementedException>(() => service.UpsertExperienceBuild(new ConsumerTypes.UpsertExperienceBuildInput { id = "b1" }));
        // Still the one request of the first call: the refused form never went out.
        Assert.Single(wire.Requests);
    }
}
