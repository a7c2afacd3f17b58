import { renderSVG } from 'uqr';
import { decodeEscpos } from './escposPreview';
import { pictureUri } from './pictureUri';
import { COLUMN_DOTS } from './rasterTextLine';

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
/** For text within a page. */
export const escaped = (text: string) => text.replace(/[&<>"]/g, (char) => ESCAPES[char]!);

const TALL = ';transform:scaleY(2);transform-origin:top;margin-bottom:1.35em';

/** A slip as a page for printers that only the system knows. */
export function slipHtml(bytes: Uint8Array): string {
  const lines = decodeEscpos(bytes).map((line) => {
    if (line.picture) {
      // As wide as so many characters of the text around it.
      const columns = (line.picture.rowBytes * 8) / COLUMN_DOTS;
      return `<img class="${line.align}" style="width:${columns}ch" src="${pictureUri(line.picture)}">`;
    }
    const code = line.marker && /^\[QR: (.*)\]$/.exec(line.text)?.[1];
    if (code) return `<div class="code">${renderSVG(code, { ecc: 'M', border: 1 })}</div>`;
    // Bars that no scanner reads are worse than their digits.
    const bars = line.marker && /^\[BARCODE: (.*)\]$/.exec(line.text)?.[1];
    if (bars) return `<div style="text-align:center">${escaped(bars)}</div>`;
    if (line.marker) return '';
    const look = `text-align:${line.align}${line.bold ? ';font-weight:bold' : ''}${line.double ? ';font-size:24px' : ''}${line.tall ? TALL : ''}`;
    return `<div style="${look}">${escaped(line.text) || ' '}</div>`;
  });
  return `<!doctype html><meta charset="utf-8"><title>Meradin · Print preview</title>
<style>
  @page { size: 80mm auto; margin: 4mm }
  body { margin: 0; width: 72mm; font: 12px/1.35 monospace; white-space: pre }
  img { display: block; max-width: 100% } .center { margin: auto } .right { margin-left: auto }
  .code { width: 50%; margin: auto }
</style>
${lines.join('')}`;
}
