import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  oneLine,
  qrCode,
  RECEIPT_WIDTH,
  receiptWidth,
  text,
  truncate,
  wrapText,
} from '../../printer/escpos';

export interface CodeSign {
  business: string;
  /** Whose it is. */
  name: string;
  url: string;
  /** One line of how to. */
  hint: string;
}

/** The sign that stands on a table or is carried along, as wide as the paper of this till. */
export function signBytes({ business, name, url, hint }: CodeSign): Uint8Array {
  const width = receiptWidth();
  return concat(
    init(),
    alignCenter(),
    bold(true),
    text(`${truncate(oneLine(business), width)}\n`),
    doubleSize(true),
    text(`${truncate(oneLine(name), Math.floor(width / 2))}\n`),
    doubleSize(false),
    bold(false),
    lineFeed(1),
    qrCode(url, width > RECEIPT_WIDTH ? 12 : 8),
    lineFeed(1),
    text(`${wrapText(oneLine(hint)).join('\n')}\n`),
    alignLeft(),
    lineFeed(3),
    cutPaper(false),
  );
}
