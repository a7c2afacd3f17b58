import { getStringSync, setStringSync } from '../api/storage/fastStorage';

/** For what is told once on a device. Better never told than each time. */
export function wasSeen(key: string): boolean {
  try {
    return getStringSync(key) === '1';
  } catch {
    return true;
  }
}

export function markSeen(key: string): void {
  try {
    setStringSync(key, '1');
  } catch (error) {
    console.warn('shell: it will be told once more', error);
  }
}
