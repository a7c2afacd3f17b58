/** What stands on an element, as somebody types it: whether a line may end at a space can't be read. */
export const readText = ({ textContent }: { textContent: string | null }): string =>
  (textContent ?? '').replaceAll('\u00A0', ' ');
