using System.Runtime.InteropServices;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Room for pixels outside the memory that the runtime tidies up. Large pictures would fill that, and have frames wait until it is tidied up.
/// </summary>
public sealed unsafe class PixelMemory(int length) : IDisposable
{
    private byte* start = (byte*)NativeMemory.Alloc((nuint)length);

    ~PixelMemory() => Free();

    /// <summary>Whoever holds it holds this object, too.</summary>
    public Span<byte> Span => start != null ? new(start, length) : throw new ObjectDisposedException(nameof(PixelMemory));

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
