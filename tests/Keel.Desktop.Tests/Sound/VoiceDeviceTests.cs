/*
 * Opens a microphone through SDL with a file in place of the hardware and checks that the recorded
 * level arrives.
 */
using System.Runtime.InteropServices;
using SDL;

namespace Keel.Desktop.Tests;

public class VoiceDeviceTests
{
    [Fact]
    public void The_microphone_delivers_what_the_device_records()
    {
        // SDL's disk driver plays a file as the microphone, in the format that the device was opened with.
        string file = Path.GetTempFileName();
        File.WriteAllBytes(file, MemoryMarshal.AsBytes(Enumerable.Repeat((short)9000, 400_000).ToArray().AsSpan()));
        // The hints have to stand before the microphone is opened, because SDL chooses its driver
        // then.
        SDL3.SDL_SetHintWithPriority("SDL_AUDIO_DRIVER", "disk", SDL_HintPriority.SDL_HINT_OVERRIDE);
        SDL3.SDL_SetHintWithPriority("SDL_AUDIO_DISK_INPUT_FILE", file, SDL_HintPriority.SDL_HINT_OVERRIDE);
        short[] samples = new short[640];
        using (ISampleQueue microphone = new SdlVoiceDevices(new EngineLog()).OpenMicrophone()!)
        {
            // Samples arrive in the background, so the test waits until a whole buffer is there.
            Assert.True(SpinWait.SpinUntil(() => microphone.Count >= samples.Length, TimeSpan.FromSeconds(60)));
            microphone.Read(samples);
        }
        File.Delete(file);
        Assert.InRange(samples[^1], 8900, 9100);
    }
}
