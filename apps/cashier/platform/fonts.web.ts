import Inter_400Regular from '@fontsource/inter/files/inter-latin-400-normal.woff2';
import Inter_500Medium from '@fontsource/inter/files/inter-latin-500-normal.woff2';
import Inter_600SemiBold from '@fontsource/inter/files/inter-latin-600-normal.woff2';
import Inter_700Bold from '@fontsource/inter/files/inter-latin-700-normal.woff2';
import JetBrainsMono_500Medium from '@fontsource/jetbrains-mono/files/jetbrains-mono-latin-500-normal.woff2';
import PlusJakartaSans_800ExtraBold from '@fontsource/plus-jakarta-sans/files/plus-jakarta-sans-latin-800-normal.woff2';
import { Asset } from 'expo-asset';
import { useEffect, useState } from 'react';

/** The Latin subsets: a tenth of the size, and Chinese comes from the system's own face anyway. */
const files = {
  Inter_400Regular,
  Inter_500Medium,
  Inter_600SemiBold,
  Inter_700Bold,
  JetBrainsMono_500Medium,
  PlusJakartaSans_800ExtraBold,
};

/** A till in the system's face is better than an empty screen. */
const PATIENCE_MS = 1500;

const faces = Object.entries(files).map(([name, file]) => {
  // Each face answers to every weight. Otherwise the browser would thicken it, as it rightly does with Chinese.
  const face = new FontFace(name, `url(${Asset.fromModule(file).uri})`, { weight: '100 900' });
  document.fonts.add(face);
  return face.load();
});
const settled = Promise.race([
  Promise.allSettled(faces),
  new Promise((resolve) => setTimeout(resolve, PATIENCE_MS)),
]);

export function useFontsReady(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    void settled.then(() => setReady(true));
  }, []);
  return ready;
}
