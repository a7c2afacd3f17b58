import { secureRandomBytes } from '../random';
import { secureStore } from './secureStore';

/** A key that never leaves this device, in base64. Made when first needed; fails where nothing is kept safe. */
export function createDeviceKey(name: string): () => Promise<string> {
  let known: Promise<string> | null = null;
  return () => {
    known ??= loadOrMake(name).catch((error) => {
      known = null;
      throw error;
    });
    return known;
  };
}

async function loadOrMake(name: string): Promise<string> {
  if (!secureStore.sealed) throw new Error('device key: no safe place for it');
  const stored = await secureStore.get(name);
  if (stored) return stored;
  const made = btoa(String.fromCharCode(...secureRandomBytes(32)));
  await secureStore.set(name, made);
  if ((await secureStore.get(name)) !== made) throw new Error('device key: it was not kept');
  return made;
}
