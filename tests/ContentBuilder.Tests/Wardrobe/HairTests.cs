using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.ContentBuilder.Wardrobe.Hair;
using Xunit;

namespace Moxaris.ContentBuilder.Tests.Wardrobe;

public class HairTests
{
    private static readonly BodySurface Body = new(BodyMesh.Build());

    /// <summary>But for the roots of some locks.</summary>
    [Theory]
    [InlineData("hair-0002-waves")]
    [InlineData("hair-0003-ponytail")]
    [InlineData("hair-0012-curls")]
    public void Hair_lies_on_the_skin_and_is_light_enough(string style)
    {
        var mesh = Hairstyles.All.Single(hair => hair.Style == style).Make(Body).Slots[0].MeshData!;
        Assert.InRange(mesh.Vertices.Length, 500, 5000);
        Assert.InRange(mesh.Vertices.Count(place => Body.Common.Distance.At(place, out _) < 0) / (double)mesh.Vertices.Length, 0, 0.03);
    }
}
