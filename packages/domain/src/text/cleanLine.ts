/** One line of what someone typed, pasted or scanned: breaks and tabs become spaces, other control characters go. */
export const cleanLine = (text: string): string =>
  text
    .replace(/[\t\n\r]/g, ' ')
    .replace(/\p{Cc}/gu, (character) => (character > '\x7f' ? character : ''))
    .trim();
