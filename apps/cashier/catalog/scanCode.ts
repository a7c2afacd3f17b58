import { upcEanAlias } from '@meradin/domain/catalog/upcEanAlias';
import { cleanLine } from '@meradin/domain/text/cleanLine';

export function barcodeMatches(stored: string | null | undefined, scanned: string): boolean {
  const [own, code] = [cleanLine(stored ?? ''), cleanLine(scanned)];
  return own !== '' && (own === code || own === upcEanAlias(code));
}

/** Makes `value` findable by a code however it is scanned or typed. Whoever had the code first keeps it. */
export function putScanCode<T>(lookup: Map<string, T>, code: string | null | undefined, value: T): void {
  const own = cleanLine(code ?? '');
  if (!own) return;
  for (const key of [own, own.toLowerCase(), upcEanAlias(own)]) {
    if (key !== undefined && !lookup.has(key)) lookup.set(key, value);
  }
}
