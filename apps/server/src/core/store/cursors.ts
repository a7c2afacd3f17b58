import type { Db } from './store.ts';

/** What a till shows the next time, to get only what has changed: the newest row that it knows, and when that was so. */
export const cursorAt = ({ starts }: Db, newest: string): string => `${newest}~${starts.at(-1)!.at}`;

/**
 * The time since which the owner of a cursor needs the changes; '' when they need everything. An update may have given
 * rows new fields. And when an older copy of the file was restored, the till knows changes that never happened here:
 * its newest row is newer than the newest one that the file has from that time.
 */
export function sinceCursor(
  db: Db,
  cursor: string,
  newestBefore: (time: string) => string,
  /** Each change of these rows is later than all others, whatever the clock says. */
  alwaysRises = false,
): string {
  const [newest = '', start] = cursor.split('~');
  const place = db.starts.findIndex(({ at }) => at === start);
  const [then, next] = [db.starts[place], db.starts[place + 1]];
  if (!then || then.version !== db.starts.at(-1)!.version) return '';
  if (!alwaysRises && isYetToCome(newest)) return '';
  return !next || newest <= newestBefore(next.at) ? newest : '';
}

/** Of a row from when the server's clock was fast: nothing counts as newer until that time has come. */
const isYetToCome = (time: string): boolean => time > new Date().toISOString();
