using Moxaris.Characters;

namespace Moxaris.Components.Avatars;

internal static class MoxariUtilities
{
    /// <summary>The nodes of an avatar as they are, without what makes it live. Null when it is gone.</summary>
    public static Node? CloneRoot(IMoxari moxari, Node parent)
    {
        if (moxari.IsDisposed) return null;
        // What components add to the avatar's nodes isn't for the copy, which gets components of its own.
        MoxariComponent[] components = [.. moxari.Components?.All ?? []];
        moxari.Components?.Remove(components, notify: false);
        Node copy;
        try
        {
            copy = moxari.Root.Copy(parent);
        }
        finally
        {
            moxari.Components?.Add(components, notify: false);
        }
        Remove<MoxariReference>(copy);
        Remove<EditableMoxariReference>(copy);
        Remove<SpeciesMoxariControllerReference>(copy);
        Remove<BodyMoxari>(copy);
        Remove<Character>(copy);
        Remove<CharacterData>(copy);
        return copy;
    }

    private static void Remove<T>(Node root) where T : Component
    {
        foreach (var component in root.GetAllBelow<T>(includeInactive: true).ToArray()) component.DestroyImmediate();
    }
}
