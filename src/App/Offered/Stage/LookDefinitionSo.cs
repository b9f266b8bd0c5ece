namespace Moxaris.Looks;

/// <summary>A look that comes with the program, for scenes that show some without anybody's account.</summary>
public sealed class LookDefinitionSo : DataAsset
{
    public string? _avatarDefinition;
    public string? _animationId;
    public string? _sceneId;
    public LookData _lookData;

    public LookData GetLook() => _lookData = _lookData with { AvatarDefinition = _avatarDefinition, AnimationId = _animationId, SceneId = _sceneId };
}
