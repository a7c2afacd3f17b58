/*
 * Fetches an asset of the program and gives it as a base64 data URL bearing the caller's `type`
 * instead of the fetched one.
 */
import { Asset } from 'expo-asset';

export async function assetAsDataUrl(module: number, type: string): Promise<string> {
  const file = await (await fetch(Asset.fromModule(module).uri)).blob();
  return new Promise((done, fail) => {
    const reader = new FileReader();
    reader.onerror = () => fail(reader.error);
    reader.onload = () => done(String(reader.result).replace(/^data:[^;,]*/, `data:${type}`));
    reader.readAsDataURL(file);
  });
}
