import { decodeEscpos } from './escposPreview';
import { pictureUri } from './pictureUri';

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string) => text.replace(/[&<>"]/g, (char) => ESCAPES[char]!);

/** A slip as a page for printers that only the system knows. */
export function slipHtml(bytes: Uint8Array): string {
  const lines = decodeEscpos(bytes).map((line) => {
    if (line.picture) return `<img src="${pictureUri(line.picture)}">`;
    if (line.marker) return '';
    const look = `text-align:${line.align}${line.bold ? ';font-weight:bold' : ''}${line.double ? ';font-size:24px' : ''}`;
    return `<div style="${look}">${escaped(line.text) || ' '}</div>`;
  });
  return `<!doctype html><meta charset="utf-8"><title>Meradin · Print preview</title>
<style>
  @page { size: 80mm auto; margin: 4mm }
  body { margin: 0; width: 72mm; font: 12px/1.35 monospace; white-space: pre }
  img { display: block; width: 100% }
</style>
${lines.join('')}`;
}
