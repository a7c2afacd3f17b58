/** Reads a text aloud in the language of a locale. Where the device has no voice for it, nothing is heard. */
export function speak(text: string, locale: string): void {
  import('expo-speech').then(({ speak: say }) => say(text, { language: locale })).catch(() => undefined);
}
