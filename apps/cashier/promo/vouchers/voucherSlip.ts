import type { VoucherBatch } from '@meradin/wire/customers/voucherBatches';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import {
  alignCenter,
  bold,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  separatorLine,
  text,
} from '../../printer/escpos';

export interface VoucherPaper {
  business: string;
  batch: Pick<VoucherBatch, 'value_minor'>;
  /** Empty without an end. */
  until: string;
  t: Translate;
}

const lines = (...of: string[]) =>
  text(
    of
      .filter(Boolean)
      .map((line) => `${line}\n`)
      .join(''),
  );

/** One slip for each, to cut and to give away. */
export const voucherSlips = (
  { business, batch, until, t }: VoucherPaper,
  codes: readonly string[],
): Uint8Array =>
  concat(
    init(),
    alignCenter(),
    ...codes.flatMap((code) => [
      lines(business, t('vouchers.word')),
      doubleSize(true),
      lines(fmtIDR(batch.value_minor)),
      doubleSize(false),
      lineFeed(1),
      bold(true),
      lines(code),
      bold(false),
      lines(until),
      text(separatorLine()),
      lineFeed(3),
      cutPaper(),
    ]),
  );

/** For a chat. */
export const voucherText = ({ business, batch, until, t }: VoucherPaper, code: string): string =>
  [t('vouchers.chatTpl', { business, amount: fmtIDR(batch.value_minor), code }), until]
    .filter(Boolean)
    .join('\n');
