export type ScanCue = 'hit' | 'warn';

/** High and short for a code that was taken; low and long for one that was refused, which nobody may overhear. */
const TONES = {
  hit: { hertz: 1760, seconds: 0.09, wave: 'sine' },
  warn: { hertz: 196, seconds: 0.4, wave: 'square' },
} as const;

let audio: AudioContext | undefined;

/** Whoever scans looks at the goods and hears the rest. Returns at once and never fails. */
export function playScanCue(cue: ScanCue) {
  if (typeof AudioContext === 'undefined') return;
  try {
    audio ??= new AudioContext();
    // Browsers let a page sound only once somebody has touched it, and then it has to be woken.
    if (audio.state === 'suspended') void audio.resume().catch(() => undefined);
    const { hertz, seconds, wave } = TONES[cue];
    const at = audio.currentTime;
    const tone = new OscillatorNode(audio, { frequency: hertz, type: wave });
    const volume = new GainNode(audio, { gain: 0.25 });
    volume.gain.setValueAtTime(0.25, at + seconds * 0.7);
    volume.gain.linearRampToValueAtTime(0, at + seconds);
    tone.connect(volume).connect(audio.destination);
    tone.start(at);
    tone.stop(at + seconds);
  } catch (error) {
    console.warn('scan: no sound', error);
  }
}
