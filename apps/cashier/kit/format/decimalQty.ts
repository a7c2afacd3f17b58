import { groupThousands, plainQty } from './quantity';

export type ParsedQty =
  { ok: true; value: string } | { ok: false; reason: 'empty' | 'invalid' | 'grouped' | 'not_positive' };

const GROUPED = /^[1-9]\d{0,2}(?:\.\d{3})+$|^[1-9]\d{0,2}(?:,\d{3})+$/;
const GROUPED_WITH_DECIMALS = /^([1-9]\d{0,2}(?:\.\d{3})+),(\d*)$/;
const PLAIN = /^(?=.?\d)(\d*)(?:[.,](\d*))?$/;

/**
 * A quantity as the server writes it ("1.5") for people ("1,5"). `parseDecimalQty` can refuse the result: "1,125"
 * may be a thousand to whoever types it. A field that nobody changed therefore saves the value it came with.
 */
export function formatDecimalQty(text: string): string {
  const value = Number(text);
  return text.trim() === '' || !Number.isFinite(value) ? text : plainQty(value);
}

export function formatDecimalQtyGrouped(text: string): string {
  const shown = formatDecimalQty(text);
  return /^-?\d+(,\d+)?$/.test(shown) ? groupThousands(shown) : shown;
}

/** Reads a typed quantity, in Indonesian or plain notation, into the server's. */
export function parseDecimalQty(typed: string): ParsedQty {
  const text = typed.trim();
  if (text === '') return { ok: false, reason: 'empty' };
  if (GROUPED.test(text)) return { ok: false, reason: 'grouped' };
  const [, whole, decimals = ''] = GROUPED_WITH_DECIMALS.exec(text) ?? PLAIN.exec(text) ?? [];
  if (whole === undefined) return { ok: false, reason: 'invalid' };
  const units = whole.replaceAll('.', '').replace(/^0+/, '') || '0';
  const fraction = decimals.replace(/0+$/, '');
  const value = fraction ? `${units}.${fraction}` : units;
  return value === '0' ? { ok: false, reason: 'not_positive' } : { ok: true, value };
}

/** Drops what no quantity contains, while it is typed. */
export const sanitizeDecimalQty = (typed: string): string => typed.replace(/[^\d.,]/g, '');
