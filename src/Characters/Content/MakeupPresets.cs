namespace Moxaris.MakeupPresets;

public enum MakeupPresetCategory { Stickers = 0, Lipstick = 1, Freckles = 2, FaceGems = 3, Eyeshadow = 4, Blush = 5 }

public enum TattooCategory { General = 0 }
