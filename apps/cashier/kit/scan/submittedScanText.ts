import { cleanLine } from '@meradin/domain/text/cleanLine';

/**
 * What a scanner typed into a field, at its Enter. The event is ahead of the field's state, which may still lack the
 * last characters. Empty when nothing was scanned.
 */
export function submittedScanText(event: { nativeEvent?: { text?: unknown } }, fieldText: string): string {
  const text = event.nativeEvent?.text;
  return cleanLine(typeof text === 'string' ? text : fieldText);
}
