import type { Translate } from '../../i18n/translate';
import { barcode1D } from '../../printer/barcode';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  receiptWidth,
  text,
  truncate,
  wrapText,
} from '../../printer/escpos';
import { enqueuePrint } from '../../printer/queue';

/** What stands on a price label. */
export interface ItemLabel {
  name: string;
  /** As people read it; empty without a price. */
  priceText: string;
  /** The barcode of the size, else its own code. */
  code: string;
  sku: string;
}

/** More in one go would fill the memory of a cheap printer. */
export const LABEL_MAX_COPIES = 50;
const NAME_LINES = 2;

export function buildItemLabel({ name, priceText, code, sku }: ItemLabel, copies = 1): Uint8Array {
  const bars = barcode1D(code);
  const names = wrapText(name.trim()).filter(Boolean).slice(0, NAME_LINES);
  const label = concat(
    init(),
    alignCenter(),
    bold(true),
    text(names.map((line) => `${truncate(line, receiptWidth())}\n`).join('')),
    bold(false),
    ...(priceText ? [doubleSize(true), text(`${priceText}\n`), doubleSize(false)] : []),
    ...(bars.length > 0 ? [lineFeed(), bars, lineFeed()] : [text(code ? `${code}\n` : '')]),
    text(sku && sku !== code ? `${sku}\n` : ''),
    lineFeed(2),
    cutPaper(true),
    alignLeft(),
  );
  const count = Math.max(1, Math.min(LABEL_MAX_COPIES, Math.floor(copies)));
  return concat(...Array.from({ length: count }, () => label));
}

/** Many copies are several jobs: one that fails halfway doesn't begin anew. */
export function printLabels(t: Translate, label: ItemLabel, copies: number): void {
  const total = Math.max(1, Math.floor(copies));
  for (let printed = 0; printed < total; printed += LABEL_MAX_COPIES) {
    const payload = buildItemLabel(label, Math.min(LABEL_MAX_COPIES, total - printed));
    enqueuePrint({ kind: 'item_label', label: t('label.jobTpl', { name: label.name }), payload });
  }
}
