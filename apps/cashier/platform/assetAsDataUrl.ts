import { Asset } from 'expo-asset';
import { readAsStringAsync } from 'expo-file-system/legacy';

/** For a page that can't reach the files of the program. */
export async function assetAsDataUrl(module: number, type: string): Promise<string> {
  const { localUri } = await Asset.fromModule(module).downloadAsync();
  if (!localUri) throw new Error('assets: a file is missing');
  return `data:${type};base64,${await readAsStringAsync(localUri, { encoding: 'base64' })}`;
}
