/*
 * Turns weights of modifiers into offsets, turns and scales of joints. The constructor puts a rig
 * under the avatar's root, with one OverrideTransform for each joint name, and adds it as a layer
 * to the rig builder. Setting a weight stores it in its Modifier, and Apply then works out all
 * joints afresh from all weights. When the root is rebuilt, the joints are looked up again by name
 * and the stored weights applied to them. Dispose takes the rig out again.
 */
using System.Numerics;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>Changes an avatar's figure by the weights of its modifiers. It is laid over whatever the clips make of the joints.</summary>
public sealed class MxSkelModifierService : IDisposable
{
    private readonly IMoxari moxari;
    /// <summary>
    /// Enabled modifiers only, in the order of the data. Names and weights are listed in this
    /// order.
    /// </summary>
    private readonly OrderedDictionary<string, Modifier> modifiers = [];
    /// <summary>
    /// By joint name. Modifiers that change the same joint share one entry, in which their changes
    /// add up.
    /// </summary>
    private readonly Dictionary<string, OverrideTransform> joints = [];
    private readonly RigLayer layer;

    public MxSkelModifierService(IMoxari moxari, MxSkelModifierData data)
    {
        (this.moxari, MxSkelMods) = (moxari, data.MxSkelMods);
        foreach (var modifier in MxSkelMods)
            if (modifier.Enabled) modifiers[modifier.Name] = new(modifier.Joints);
        var rig = new Node("chaos_rig", moxari.Root).Add<Rig>();
        foreach (var name in modifiers.Values.SelectMany(modifier => modifier.Joints).Select(joint => joint.JointName).Distinct())
            joints[name] = rig.Node.Add<OverrideTransform>();
        // They go by what the joints make of the body.
        if (data.Body.Length > 0) rig.Node.Add<ArmsAroundFigure>(arms => arms.Parts = data.Body);
        FindJoints();
        // A missing joint is only reported. Its entry stays, so it still works if a rebuilt root
        // has a joint of that name.
        foreach (var (name, joint) in joints)
            if (joint.Target == null) CrashReporter.LogWarning($"[CHAOS MODE] Joint {name} not found");
        var builder = moxari.Root.GetOrAdd<RigBuilder>();
        builder.Layers.Add(layer = new(rig));
        builder.Build();
        moxari.RootRebuilt += OnRootRebuilt;
    }

    /// <summary>All of them, disabled ones included.</summary>
    public MxSkelModifier[] MxSkelMods { get; }

    /// <summary>Somebody set weights.</summary>
    public event Action? Updated;

    /// <summary>Beyond -1 and 1 nothing changes any more.</summary>
    public void SetModifierWeight(string mxSkelModName, float weight)
    {
        // An unknown or disabled name is logged and changes nothing, so Updated isn't raised
        // either.
        if (!TryGetModifier(mxSkelModName, out var modifier)) return;
        modifier!.Weight = weight;
        Apply();
        Updated?.Invoke();
    }

    /// <summary>Modifiers that aren't named keep their weights.</summary>
    public void SetWeights(IEnumerable<MxSkelModValue> mods)
    {
        // Stores all weights first, so that the joints are worked out and Updated is raised just
        // once. Unknown names are logged and skipped, and the others still count.
        foreach (var (name, weight) in mods)
        {
            if (modifiers.TryGetValue(name, out var modifier)) modifier.Weight = weight;
            else CrashReporter.LogError("Trying to use a non-enabled or unsupported mxSkelMod: " + name);
        }
        Apply();
        Updated?.Invoke();
    }

    /// <summary>
    /// Gives 0 for a name that isn't found, and logs an error as well.
    /// </summary>
    public bool TryGetModifierWeight(string mxSkelModName, out float weight)
    {
        var isFound = TryGetModifier(mxSkelModName, out var modifier);
        weight = modifier?.Weight ?? 0;
        return isFound;
    }

    /// <summary>
    /// The name at an index belongs to the weight at the same index of GetMxSkelModWeights.
    /// </summary>
    public string[] GetMxSkelModNames() => [.. modifiers.Keys];

    public float[] GetMxSkelModWeights() => [.. modifiers.Values.Select(modifier => modifier.Weight)];

    public Dictionary<string, float> GetMxSkelValues() => modifiers.ToDictionary(entry => entry.Key, entry => entry.Value.Weight);

    public List<MxSkelModValue> GetMxSkelValuesAsMods() => [.. modifiers.Select(entry => new MxSkelModValue(entry.Key, entry.Value.Weight))];

    public void Dispose()
    {
        moxari.RootRebuilt -= OnRootRebuilt;
        moxari.Root.Get<RigBuilder>()?.Layers.Remove(layer);
        // The rig hangs under the avatar's root and may have been destroyed with it.
        if (layer.Rig.IsAlive()) layer.Rig.Node.Destroy();
        modifiers.Clear();
        joints.Clear();
        // Raised after the modifiers are cleared, so listeners that read the weights now find
        // none, and before the listeners themselves are dropped.
        Updated?.Invoke();
        Updated = null;
    }

    private bool TryGetModifier(string name, out Modifier? modifier)
    {
        if (modifiers.TryGetValue(name, out modifier)) return true;
        CrashReporter.LogError("MxSkelModifierController has no matching MxSkelMod " + name);
        return false;
    }

    private void OnRootRebuilt()
    {
        FindJoints();
        Apply();
    }

    private void FindJoints()
    {
        // A joint that isn't found gets a null target, which also replaces one from before the
        // rebuild.
        foreach (var (name, joint) in joints) joint.Target = moxari.Root.Find(name);
    }

    private void Apply()
    {
        // Everything starts from neutral, as Change adds to and multiplies what is there. Without
        // this, each call would pile its changes onto those of the last.
        foreach (var joint in joints.Values)
            (joint.Position, joint.Rotation, joint.Scale, joint.ParentScale) = (Vector3.Zero, Vector3.Zero, Vector3.One, Vector3.One);
        foreach (var modifier in modifiers.Values)
            foreach (var (name, attributes) in modifier.Joints)
                foreach (var attribute in attributes) Change(joints[name], attribute, modifier.Weight);
    }

    /// <summary>
    /// Scale limits of 0.8 and 1.4 give 1.2 at the weight 0.5 and 0.9 at -0.5. Two modifiers that
    /// both scale a joint by 1.2 make it 1.44 times as large, while moves and turns are summed.
    /// </summary>
    private static void Change(OverrideTransform joint, ControlledAttr attribute, float weight)
    {
        var neutral = attribute.AttrType is ControlledAttrType.Scale or ControlledAttrType.InverseScale ? 1 : 0;
        // The sign only picks the limit, and the amount, capped at 1, says how far to go there
        // from neutral. At 0 either limit would give neutral.
        var limit = weight < 0 ? attribute.DisplacementMinMax.X : attribute.DisplacementMinMax.Y;
        var value = float.Lerp(neutral, limit, Math.Min(Math.Abs(weight), 1));
        // The distance from neutral, so that axes which aren't meant get 0 and keep their factor
        // of 1 when One is added below.
        var change = (value - neutral) * attribute.Axis switch
        {
            TransformAxis.x => Vector3.UnitX,
            TransformAxis.y => Vector3.UnitY,
            TransformAxis.z => Vector3.UnitZ,
            TransformAxis.uniform => Vector3.One,
            _ => Vector3.Zero,
        };
        switch (attribute.AttrType)
        {
            case ControlledAttrType.Translate: joint.Position += change; break;
            case ControlledAttrType.Rotate: joint.Rotation += change; break;
            // A value of 0 has no inverse, so it goes to the default branch, where it takes the
            // joint's own scale to 0 on that axis.
            case ControlledAttrType.InverseScale when value != 0: joint.ParentScale *= Vector3.One + change; break;
            default: joint.Scale *= Vector3.One + change; break;
        }
    }

    private sealed class Modifier(ControlledJoint[] joints)
    {
        public ControlledJoint[] Joints => joints;

        /// <summary>
        /// Kept as it was set, even beyond -1 and 1: a weight of 1.5 acts like 1 but is read back
        /// as 1.5.
        /// </summary>
        public float Weight { get; set; }
    }
}
