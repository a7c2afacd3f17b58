import { createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { RING_CYCLE_MS, type RingSound } from './ringTones';
import { ringWav } from './ringWav';

/**
 * Rings for some time, or until the function that it answers is called. Null where the device can't.
 */
export async function ring(sound: RingSound, forMs: number): Promise<(() => void) | null> {
  try {
    // Time that is up has to be heard on a silent phone, too.
    await setAudioModeAsync({ playsInSilentMode: true } as Parameters<typeof setAudioModeAsync>[0]);
    const player = createAudioPlayer({ uri: ringWav(sound) });
    player.loop = true;
    player.play();
    let isOver = false;
    const end = () => {
      if (isOver) return;
      isOver = true;
      player.remove();
    };
    setTimeout(end, Math.ceil(forMs / RING_CYCLE_MS) * RING_CYCLE_MS);
    return end;
  } catch {
    return null;
  }
}
