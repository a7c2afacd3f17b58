import { nameKey } from '@meradin/domain/catalog/nameKey';
import { titleRun } from '@meradin/domain/text/shortName';
import type { QrCode } from '@meradin/wire/tables/qrCodes';
import { fetchQRCodes } from '../api/tables/qrCodes';

const wordsOf = (name: string): string[] => nameKey(name).split(' ').filter(Boolean);

/** The codes that let somebody order for guests with their own phone. These only have a name: whoever asks decides. */
export async function codesCarriedBy(name: string, outletIds: readonly string[]): Promise<QrCode[]> {
  const words = wordsOf(name);
  const called = words[titleRun(words)];
  const lists = await Promise.all(outletIds.map(fetchQRCodes));
  return lists
    .flatMap(({ codes }) => codes)
    .filter(({ mode, label }) => mode === 'waiter' && called && wordsOf(label ?? '').includes(called));
}
