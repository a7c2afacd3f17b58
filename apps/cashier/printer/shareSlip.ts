import { shareText } from '../platform/media/shareText';
import { visualWidth } from './columns';
import { RECEIPT_WIDTH, withPreviewNoRaster, withReceiptWidth } from './escpos';
import { linesFromBytes, type SlipLine } from './escposPreview';

export type ShareOutcome = 'shared' | 'cancelled' | 'failed';

/** A slip as text, for the screen and for messages. It must be built without waiting for anything. */
export const slipLines = (build: () => Uint8Array): SlipLine[] =>
  linesFromBytes(withReceiptWidth(RECEIPT_WIDTH, () => withPreviewNoRaster(build)));

/** Chat applications show the headline bold and the slip in a typewriter face. */
export function slipText(lines: readonly SlipLine[], headline: string): string {
  const width = Math.max(RECEIPT_WIDTH, ...lines.map(({ text }) => visualWidth(text.trimEnd())));
  const placed = lines.map(({ text, align }) => {
    if (align === 'left') return text.trimEnd();
    const words = text.trim();
    const free = width - visualWidth(words);
    return ' '.repeat(align === 'center' ? Math.floor(free / 2) : free) + words;
  });
  return [`*${headline}*`, '```', ...placed, '```'].join('\n');
}

export const shareSlip = (lines: readonly SlipLine[], headline: string): Promise<ShareOutcome> =>
  shareText(slipText(lines, headline), headline).catch((): ShareOutcome => 'failed');

/** What to tell the person; nothing when they changed their mind. */
export const shareFeedbackKey = (outcome: ShareOutcome): string | null =>
  ({ shared: 'share.done', failed: 'share.failed', cancelled: null })[outcome];
