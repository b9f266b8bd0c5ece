/*
 * Decodes a video's sound on the pool into interleaved 32-bit floats and feeds them to an SDL
 * stream, which plays them on the default device. Decoding starts with the constructor, but the
 * device opens only in the first Play after samples have arrived. Until then the decoder holds one
 * buffer and tries again every 10 ms. The gate keeps Dispose from taking the stream away while Put
 * is using it.
 */
using Moxaris.Engine.Loop;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Video;

/// <summary>The first sound track of a video, if it has one, played through the system's speaker.</summary>
internal sealed class VideoSound : IDisposable
{
    private const int SampleRate = 48000, Channels = 2;
    /// <summary>
    /// Half a second in bytes: 48000 * 2 * 4 / 2 = 192000. Put checks before it adds, so the queue
    /// may pass this by one buffer.
    /// </summary>
    private const int LongestQueue = SampleRate * Channels * sizeof(float) / 2;

    private readonly CancellationTokenSource stop = new();
    private readonly Lock gate = new();
    private unsafe SDL_AudioStream* stream;
    private bool hasSound, isSilent, isPaused;

    public VideoSound(string address, double start) => Task.Run(() => Decode(address, start));

    /// <summary>Call it in every frame in which the video runs.</summary>
    public unsafe void Play(float volume)
    {
        if (stream == null && hasSound && !isSilent) Open();
        if (stream == null) return;
        SDL_SetAudioStreamGain(stream, volume);
        if (isPaused) SDL_ResumeAudioStreamDevice(stream);
        isPaused = false;
    }

    public unsafe void Pause()
    {
        if (stream != null) SDL_PauseAudioStreamDevice(stream);
        isPaused = true;
    }

    public unsafe void Dispose()
    {
        stop.CancelAsync().Forget();
        lock (gate)
        {
            var closed = (nint)stream;
            stream = null;
            // Keeps a later Play from opening a new stream, and lets Put drop samples instead of
            // asking for another try.
            isSilent = true;
            // Closing waits for the sound card, which would hold up a frame.
            if (closed != 0) Task.Run(() => Close(closed));
        }
    }

    private static unsafe void Close(nint stream) => SDL_DestroyAudioStream((SDL_AudioStream*)stream);

    private unsafe void Open()
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = Channels, freq = SampleRate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        // A device that failed to open isn't tried again in each frame.
        isSilent = stream == null;
        if (isSilent) Log.Warning($"Videos are silent: {SDL_GetError()}");
        else SDL_ResumeAudioStreamDevice(stream);
    }

    private async Task Decode(string address, double start)
    {
        try
        {
            if (!VideoSource.MayHaveSound(address)) return;
            using var ffmpeg = new Ffmpeg([.. VideoSource.Arguments(address, start), "-map", "0:a:0", "-f", "f32le",
                "-ar", $"{SampleRate}", "-ac", $"{Channels}", "pipe:1"]);
            using var ending = stop.Token.Register(ffmpeg.Dispose);
            var buffer = new byte[1 << 14];
            while (await ffmpeg.Output.ReadAtLeastAsync(buffer, buffer.Length, throwOnEndOfStream: false, stop.Token) is > 0 and var count)
            {
                // Must come before Put, which succeeds only once Play has opened the stream, and
                // Play waits for this flag.
                hasSound = true;
                while (!Put(buffer, count)) await Task.Delay(10, stop.Token);
            }
        }
        catch (Exception exception)
        {
            // The pictures report what is wrong with the video itself.
            if (!stop.IsCancellationRequested && hasSound) Log.Exception(exception);
        }
    }

    private unsafe bool Put(byte[] samples, int count)
    {
        lock (gate)
        {
            if (isSilent) return true;
            // False makes the decoder offer the same buffer again, so no samples are lost while
            // the queue is full.
            if (stream == null || SDL_GetAudioStreamQueued(stream) > LongestQueue) return false;
            fixed (byte* first = samples) SDL_PutAudioStreamData(stream, (nint)first, count);
            return true;
        }
    }
}
