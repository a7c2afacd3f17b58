/** Screen readers choose their voice by it, and Chinese its shapes of letters. */
export function setPageLanguage(locale: string) {
  document.documentElement.lang = locale;
}
