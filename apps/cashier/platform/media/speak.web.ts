/** Reads a text aloud in the language of a locale. Where the browser has no voice for it, nothing is heard. */
export function speak(text: string, locale: string): void {
  const voice = globalThis.speechSynthesis;
  if (!voice) return;
  const said = new SpeechSynthesisUtterance(text);
  said.lang = locale;
  voice.speak(said);
}
