import JetBrainsMono_500Medium from '@fontsource/jetbrains-mono/files/jetbrains-mono-latin-500-normal.woff2';
import PlusJakartaSans_800ExtraBold from '@fontsource/plus-jakarta-sans/files/plus-jakarta-sans-latin-800-normal.woff2';
import inter from '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2';
import { Asset } from 'expo-asset';
import { useEffect, useState } from 'react';

/** A till in the system's face is better than an empty screen. */
const PATIENCE_MS = 1500;
const MONO_WAITS_MS = 1500;

/** The Latin subsets: a tenth of the size, and Chinese comes from the system's own face anyway. */
function addFace(name: string, file: number, weight: string): FontFace {
  const face = new FontFace(name, `url(${Asset.fromModule(file).uri})`, { weight });
  document.fonts.add(face);
  return face;
}

// One file holds all weights of Inter, in half the size of four. It draws the weight that a face is declared with.
const inters = Object.entries({
  Inter_400Regular: '400',
  Inter_500Medium: '500',
  Inter_600SemiBold: '600',
  Inter_700Bold: '700',
}).map(([name, weight]) => addFace(name, inter, weight));

// These answer to every weight. Otherwise the browser would thicken them, as it rightly does with Chinese.
const display = addFace('PlusJakartaSans_800ExtraBold', PlusJakartaSans_800ExtraBold, '100 900');
const mono = addFace('JetBrainsMono_500Medium', JetBrainsMono_500Medium, '100 900');

const settled = Promise.race([
  Promise.allSettled([...inters, display].map((face) => face.load())),
  new Promise((resolve) => setTimeout(resolve, PATIENCE_MS)),
]);
// Only codes and slips are set in it, and the first screen has the connection to itself.
void settled.then(() => setTimeout(() => mono.load().catch(() => undefined), MONO_WAITS_MS));

export function useFontsReady(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    void settled.then(() => setReady(true));
  }, []);
  return ready;
}
