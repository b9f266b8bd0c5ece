/*
 * Gives a pair of ears their bones, the recipe for their swinging and the weights that tie their
 * skin to those bones. Joints holds the right ear alone, and Place mirrors it for the left. Bones,
 * Recipe and Carry must agree on names and order: all of the left ear from the root on, then all
 * of the right.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Characters.Dynamics;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Long ears that lag behind the head and come back to their form.</summary>
/// <param name="Joints">Those of the right ear, from its root on.</param>
internal sealed record SwingingEars(string Animal, Vector3[] Joints)
{
    private const float Firmness = 0.5f, Limit = 0.82f, Thickness = 0.01f, Friction = 0.08f;

    private static readonly string[] sides = ["Left", "Right"];

    /// <summary>
    /// Carry counts on these bones coming straight after DollSkeleton.MeshBones in the mesh, left
    /// ear first.
    /// </summary>
    public MeshBone[] Bones => [.. from side in sides from i in Enumerable.Range(0, Joints.Length)
                                   select DollSkeleton.Bone(NameOf(side, i), i == 0 ? "Head" : NameOf(side, i - 1),
                                       Place(side, i), i == 0 ? DollSkeleton.Joint("Head") : Place(side, i - 1))];

    /// <summary>
    /// Both ears share one structure, but links join only neighbouring joints of the same ear: four
    /// joints give three links each. The root's particle gets other values than those below it.
    /// </summary>
    public BonusComponentManager Recipe => new()
    {
        Name = Animal + "_ears_bonus",
        bonusComponents = [new DynamicsRecipe
        {
            Name = Animal + "_ears_dynamics",
            parentName = NameOf(sides[0], 0),
            generatedChildName = Animal + "_ears_dynamics",
            StructureName = Animal + "_ears",
            DynamicsUpdateMethod = UpdateMethod.Update,
            Iterations = 4,
            Gravity = Vector3.Zero,
            Friction = Friction,
            ParticleRecipes = [.. from side in sides from i in Enumerable.Range(0, Joints.Length)
                                  select new ParticleRecipe(NameOf(side, i), Thickness, i == 0 ? 1 : 0, i == 0 ? 1 : 0, i > 0)],
            LinkRecipes = [.. from side in sides from i in Enumerable.Range(1, Joints.Length - 1) select new LinkRecipe(NameOf(side, i - 1),
                NameOf(side, i), Firmness, Limit)],
        }],
    };

    /// <summary>A link turns as one with the bone at its lower end; near its ends the one beside it has its share.</summary>
    public BoneWeight Carry(Vector3 place, BoneWeight head)
    {
        // Needs at least two joints in different places, or the division below has nothing to
        // divide by. The joints should be evenly spaced on a line, as the place is measured in
        // steps between them.
        var (way, last) = (Joints[^1] - Joints[0], Joints.Length - 1);
        var along = Vector3.Dot(place with { X = MathF.Abs(place.X) } - Joints[0], way) / way.LengthSquared() * last;
        // The half step shifts the blends onto the joints. With four joints, a place at 1.5,
        // midway along a link, gives 2 and belongs wholly to bone 2; one at joint 1 gives 1.5 and
        // is shared equally by bones 1 and 2.
        var at = float.Clamp(along + 0.5f, 0, last);
        var (upper, first) = ((int)at, DollSkeleton.MeshBones.Length + (place.X < 0 ? 0 : Joints.Length));
        // Above the first link the head's first bone takes the upper share, so the ear's own root
        // bone gets no weight. At the tip, int.Min keeps the index within this ear.
        return new((ushort)(upper == 0 ? head.Bone0 : first + upper), (ushort)(first + int.Min(upper + 1, last)), 0, 0, new(1 - at % 1, at % 1, 0, 0));
    }

    private string NameOf(string side, int joint) => $"{Animal}_ear{side}_{joint}";

    private Vector3 Place(string side, int joint) => Joints[joint] * new Vector3(side == "Left" ? -1 : 1, 1, 1);
}
