/** Only a browser's page has a language of its own. */
export const setPageLanguage = (_locale: string) => {};
