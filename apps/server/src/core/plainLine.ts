/** One line, without the signs that turn text around or move a printer's head. Notes are the longest. */
export const plainLine = (typed: string, most = 200): string =>
  [
    ...typed
      .replace(/[\p{Cc}\p{Cf}\p{Cs}\u2028\u2029]+/gu, ' ')
      .replace(/\s+/g, ' ')
      .trim(),
  ]
    .slice(0, most)
    .join('');

/** The same for messages that go out in our name: nothing in it can be tapped like a link of ours. */
export const lineWithoutLinks = (typed: string, most?: number): string =>
  plainLine(typed.replace(/:\/\//g, ': ').replace(/[.．](?=\p{L}{2})/gu, '. '), most);
