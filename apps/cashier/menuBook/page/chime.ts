/** Two soft notes, made here: a file would have to be loaded first. */
export function chime(): void {
  try {
    const sound = new AudioContext();
    for (const [at, pitch] of [659, 988].entries()) {
      const [tone, loudness] = [sound.createOscillator(), sound.createGain()];
      const start = sound.currentTime + at * 0.14;
      tone.frequency.value = pitch;
      loudness.gain.setValueAtTime(0.16, start);
      loudness.gain.exponentialRampToValueAtTime(0.001, start + 0.5);
      tone.connect(loudness).connect(sound.destination);
      tone.start(start);
      tone.stop(start + 0.5);
      if (at === 1) tone.onended = () => void sound.close();
    }
  } catch {
    // A device without sound shows the same.
  }
}
