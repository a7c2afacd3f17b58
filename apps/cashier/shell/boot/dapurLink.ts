/** Reads the link that opens a browser as a kitchen display; `search` is the query without it. */
export function readDapurDeepLink(
  query: string,
): { dapur: true; search: string } | { dapur: false; search: null } {
  const asked = new URLSearchParams(query);
  if (asked.get('mode') !== 'dapur') return { dapur: false, search: null };
  asked.delete('mode');
  const rest = asked.toString();
  return { dapur: true, search: rest && `?${rest}` };
}

let pending = readDapurDeepLink(globalThis.location?.search ?? '').dapur;

/** Counts for one start only. */
export function takeDapurLink(): boolean {
  const taken = pending;
  pending = false;
  return taken;
}
