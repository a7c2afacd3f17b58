/*
 * Builds the centred top of a slip: logo, name in bold, then smaller lines about the outlet. Texts
 * are wrapped before they are sent, so the printer centres row by row. The brand settings decide
 * on the logo and the address, and the alignment ends on the left for whatever follows.
 */
import type { ReceiptConfig } from '../../api/payment/receiptConfig';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  doubleSize,
  RECEIPT_WIDTH,
  receiptWidth,
  text,
  wrapText,
} from '../escpos';
import { outletLineDiffers } from './outletLineDiffers';

/** For text that the printer centres itself. */
export const centred = (words: string, columns?: number): string =>
  wrapText(words, columns)
    .map((row) => `${row}\n`)
    .join('');

interface Place {
  tenantName?: string;
  outletName?: string;
  outletAddress?: string;
  outletPhone?: string;
  npwp?: string;
}

/** Who gives the slip to the guest. */
export function slipHeading(place: Place, brand: ReceiptConfig, isCompact = false): Uint8Array {
  const { tenantName, outletName, outletAddress, outletPhone, npwp } = place;
  const title = tenantName || outletName || '';
  // Outlet name, address and phone hang on the one setting; the title line and the NPWP are
  // printed without it.
  const about = brand.showOutletAddress
    ? [outletLineDiffers(title, outletName) ? outletName : undefined, outletAddress, outletPhone]
    : [];
  return concat(
    alignCenter(),
    brand.printLogo ? logo(brand) : new Uint8Array(),
    bold(true),
    ...(isCompact
      ? [text(centred(title))]
      : [doubleSize(true), text(centred(title, Math.floor(receiptWidth() / 2))), doubleSize(false)]),
    bold(false),
    text(
      [brand.titleLine, ...about, npwp && `NPWP ${npwp}`]
        .flatMap((each) => (each?.trim() ? centred(each) : []))
        .join(''),
    ),
    alignLeft(),
  );
}

/** The server has drawn it for both widths of paper. */
function logo({ logoBitmap58, logoBitmap80 }: ReceiptConfig): Uint8Array {
  const drawn = receiptWidth() > RECEIPT_WIDTH ? logoBitmap80 : logoBitmap58;
  // `atob` gives one character for each byte, so the character codes are the picture's bytes.
  return Uint8Array.from(atob(drawn), (char) => char.charCodeAt(0));
}
