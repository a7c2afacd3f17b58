/** `page/` as one text, made by `bundleBookScript.cjs` before each build. */
export const BOOK_JS: string;
