const NOTES = [880, 1175];
const FADE_S = 0.5;

/** Browsers let a page sound only after someone touched it: gives the bell then. */
export function onceSoundAllowed(ready: (ring: (pattern: readonly number[]) => void) => void) {
  const prepare = () => {
    if (typeof AudioContext === 'undefined') return;
    const audio = new AudioContext();
    ready((pattern) => ring(audio, pattern));
  };
  globalThis.addEventListener?.('pointerup', prepare, { once: true, capture: true });
}

/** A stroke of the bell for each time that a phone would vibrate. */
function ring(audio: AudioContext, pattern: readonly number[]) {
  let at = audio.currentTime;
  pattern.forEach((ms, index) => {
    if (index % 2) strike(audio, at, NOTES[((index - 1) / 2) % NOTES.length]!);
    at += ms / 1000;
  });
}

function strike(audio: AudioContext, at: number, frequency: number) {
  const tone = new OscillatorNode(audio, { frequency });
  const volume = new GainNode(audio, { gain: 0 });
  volume.gain.setValueAtTime(0.4, at);
  volume.gain.exponentialRampToValueAtTime(0.001, at + FADE_S);
  tone.connect(volume).connect(audio.destination);
  tone.start(at);
  tone.stop(at + FADE_S);
}
