import BodoniItalic from '@fontsource-variable/bodoni-moda/files/bodoni-moda-latin-wght-italic.woff2';
import Bodoni from '@fontsource-variable/bodoni-moda/files/bodoni-moda-latin-wght-normal.woff2';
import Jost from '@fontsource-variable/jost/files/jost-latin-wght-normal.woff2';
import { dictionaries, ensureLangLoaded } from '../i18n/translate';
import { assetAsDataUrl } from '../platform/assetAsDataUrl';
import type { BookParts } from './buildNativeBookHtml';

/** Chinese comes from the device: a face of its own would be larger than all of the till. */
const FONTS = [
  { family: 'Bodoni Moda', style: 'normal', weights: '400 800', file: Bodoni },
  { family: 'Bodoni Moda', style: 'italic', weights: '400 800', file: BodoniItalic },
  { family: 'Jost', style: 'normal', weights: '400 600', file: Jost },
];

async function fontFaceCss(): Promise<string> {
  const faces = FONTS.map(async ({ family, style, weights, file }) => {
    const address = await assetAsDataUrl(file, 'font/woff2');
    return `@font-face{font-family:"${family}";font-style:${style};font-weight:${weights};font-display:swap;src:url(${address})}`;
  });
  // The device's own faces are better than no menu.
  const loaded = await Promise.allSettled(faces);
  return loaded.flatMap((face) => (face.status === 'fulfilled' ? face.value : [])).join('\n');
}

async function bookWords(): Promise<BookParts['words']> {
  await Promise.allSettled([ensureLangLoaded('EN'), ensureLangLoaded('中')]);
  const { ID = {}, EN = {}, 中 = {} } = dictionaries.get();
  const ofPage = (texts: Record<string, string>) =>
    Object.fromEntries(Object.entries(texts).filter(([key]) => key.startsWith('book.')));
  return { id: ofPage(ID), en: ofPage(EN), zh: ofPage(中) };
}

let loading: Promise<BookParts> | undefined;

/** Everything that a book's page needs beside its dishes. Loaded once, when the first book opens. */
export function loadBookParts(): Promise<BookParts> {
  loading ??= Promise.all([import('./bookScript'), fontFaceCss(), bookWords()]).then(
    ([{ BOOK_JS: script }, fonts, words]) => ({ script, fonts, words }),
  );
  loading.catch(() => {
    loading = undefined;
  });
  return loading;
}
