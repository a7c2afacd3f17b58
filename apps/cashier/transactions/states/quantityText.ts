import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import { kilograms } from '../../kit/format/kilograms';

/** Null for a text that is no number. */
export const readQuantity = (text: string): number | null =>
  text.trim() !== '' && Number.isFinite(Number(text)) ? Number(text) : null;

export function txQtyText(quantity: string): string {
  const value = readQuantity(quantity);
  if (value === null) return quantity;
  return Number.isInteger(value) ? String(value) : formatQtyID(value);
}

/** Whatever the record says, a line is at least one of something. */
export const tabQtyText = (quantity: string): string =>
  (readQuantity(quantity) ?? 0) > 0 ? txQtyText(quantity) : '1';

/** Without the zeros that a database adds. */
export const fmtQty = (quantity: string): string => String(readQuantity(quantity) ?? quantity);

/** Null for what is sold in whole pieces, and not by weight. */
export function weighedQtyText(line: {
  quantity: string;
  weight_unit_label?: string;
  measured_grams?: number;
  cut_parts?: number;
}): string | null {
  if (line.cut_parts) return `1/${line.cut_parts}`;
  if (line.measured_grams) return `${kilograms(line.measured_grams)} kg`;
  const value = readQuantity(line.quantity);
  return value !== null && line.weight_unit_label?.trim()
    ? formatWeighedQty(value, line.weight_unit_label)
    : null;
}
