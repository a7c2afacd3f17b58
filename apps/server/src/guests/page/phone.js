// What a guest's phone knows, keeps and asks. Names, prices and sums are the server's.

/** As it stands in the page. */
export const menu = JSON.parse(document.getElementById('menu').textContent);
export const { text } = menu;

/** Pictures of the menu may still be on their way, and the answer comes behind them. */
const PATIENCE_MS = 30000;

/** `randomUUID` is missing where a café's own server is reached without https. */
export function newId() {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6] & 15) | 64;
  bytes[8] = (bytes[8] & 63) | 128;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, '$1-$2-$3-$4-$5');
}

/** As `stillGood` answers it; nothing where it can't be read. */
export function read(key, stillGood = (kept) => kept) {
  try {
    const kept = JSON.parse(localStorage.getItem(key));
    return kept && stillGood(kept);
  } catch {
    return null;
  }
}

export function keep(key, value) {
  try {
    localStorage.setItem(key, JSON.stringify(value));
  } catch {
    // Private windows keep nothing: then it lasts as long as the page.
  }
}

/** Nothing where no answer came. */
export async function post(path, body) {
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), PATIENCE_MS);
  try {
    const answer = await fetch(`${location.pathname}${path}?lang=${menu.lang}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
      signal: stop.signal,
    });
    if (answer.status === 429) return { trouble: text.tooMany, isUnread: true };
    if (answer.status === 404) return { trouble: `${text.unknown}. ${text.askNew}` };
    if (answer.status === 400) return { trouble: text.menuChanged };
    // A hotel's login page answers everything with a page of its own.
    return answer.ok ? await answer.json() : null;
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

/**
 * Sends what must count once, such as an order. Without an answer it may have arrived: then it stays as it is, and goes out again
 * with the same id (`mayBeThere`), by which the server knows it.
 */
export async function sendOnce(path, body, mayBeThere) {
  const answer = await post(path, body);
  // Nobody has looked whether the first try arrived.
  return mayBeThere && answer?.isUnread ? null : answer;
}
